import type { BinderNode } from "@marlevo/core";
import { t } from "../../i18n/t";
import { useFichaImage } from "./FichaImageButton";
import { LoreImage } from "./LoreImage";

/** The picture of a ficha, or the first letter of its name. */
export function FichaPicture({ node }: { readonly node: BinderNode }) {
  const picture = useFichaImage(node);
  const [initial = ""] = node.title;
  if (picture) return <LoreImage id={picture.id} alt={t("lore.fichas.imageOf", { title: node.title })} />;
  return <span aria-hidden="true">{initial.toLocaleUpperCase("es")}</span>;
}
