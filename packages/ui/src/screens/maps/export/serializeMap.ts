import { ASSET_MARK, SKETCH_H, SKETCH_W } from "@marlevo/core";

/**
 * The whole map as a drawing that needs nothing of the window, whatever part of it is in sight. The sea lies under it.
 * Pictures stand in it by the names of their assets.
 */
export function serializeMap(main: SVGSVGElement, sea?: SVGSVGElement | null): string {
  const map = main.cloneNode(true) as SVGSVGElement;
  for (const aid of map.querySelectorAll("[data-export-skip]")) aid.remove();
  for (const image of map.querySelectorAll<SVGImageElement>("[data-asset]")) {
    image.setAttribute("href", ASSET_MARK + image.dataset.asset);
  }
  for (const name of map.querySelectorAll<SVGElement>("[data-lod]")) name.style.removeProperty("display");
  for (const marked of map.querySelectorAll<SVGElement>("[data-asset], [data-lod], [data-item]")) {
    for (const mark of ["data-asset", "data-lod", "data-item"]) marked.removeAttribute(mark);
  }
  map.setAttribute("viewBox", `0 0 ${SKETCH_W} ${SKETCH_H}`);
  map.setAttribute("width", "100%");
  map.setAttribute("height", "100%");
  map.style.cssText = "display:block"; // as an attribute, the window would refuse it aloud
  if (sea) map.prepend(...sea.cloneNode(true).childNodes);
  shareOutlines(map);
  return new XMLSerializer().serializeToString(map);
}

/** A coast is drawn several times over. With its points written once, a full map is a quarter as long. */
function shareOutlines(map: SVGSVGElement): void {
  const paths = [...map.querySelectorAll("path")].filter((path) => pointsOf(path).length > LONG_OUTLINE);
  const outlines = map.insertBefore(document.createElementNS(map.namespaceURI, "defs"), map.firstChild);
  for (const [index, points] of [...new Set(paths.map(pointsOf))].entries()) {
    const outline = outlines.appendChild(document.createElementNS(map.namespaceURI, "path"));
    outline.setAttribute("id", `outline-${index}`);
    outline.setAttribute("d", points);
    for (const path of paths.filter((each) => pointsOf(each) === points)) {
      const use = document.createElementNS(map.namespaceURI, "use");
      for (const { name, value } of path.attributes) if (name !== "d") use.setAttribute(name, value);
      use.setAttribute("href", `#outline-${index}`);
      path.replaceWith(use);
    }
  }
}

const pointsOf = (path: SVGPathElement) => path.getAttribute("d") ?? "";
const LONG_OUTLINE = 1000;
