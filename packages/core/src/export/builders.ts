export { type BuiltBook, buildDocx } from "./buildDocx";
export { type BuiltEpub, buildEpub } from "./buildEpub";
export { type BuiltGlossary, buildGlossaryDocx } from "./buildGlossaryDocx";
