import { Extension } from "@tiptap/core";
import { DOMParser, type ParseOptions } from "@tiptap/pm/model";
import { Plugin } from "@tiptap/pm/state";

/** Text from web pages and other programs comes with its bold and italics, and in the paragraphs it had there. */
export const ForeignText = Extension.create({
  name: "foreignText",
  addProseMirrorPlugins() {
    const { schema, rules } = DOMParser.fromSchema(this.editor.schema);
    return [new Plugin({ props: { clipboardParser: new ForeignTextParser(schema, rules) } })];
  },
});

class ForeignTextParser extends DOMParser {
  override parseSlice(pasted: HTMLElement, options?: ParseOptions) {
    // The page's security policy keeps the engine from applying styles that stand in a text.
    for (const element of pasted.querySelectorAll<HTMLElement>("[style]")) {
      element.style.cssText = element.getAttribute("style") ?? "";
    }
    // An empty line between two paragraphs is no paragraph of its own.
    for (const br of pasted.querySelectorAll("p + br")) br.remove();
    // Or the words of neighbouring cells would run into one.
    for (const cell of pasted.querySelectorAll("td, th")) {
      const block = document.createElement("div");
      block.append(...cell.childNodes);
      cell.append(block);
    }
    return super.parseSlice(pasted, options);
  }
}
