import { BINDING } from "../shared/wire";
import { createApi } from "./createApi";
import { keepPage } from "./keepPage";
import { keepSize } from "./keepSize";
import { openLink } from "./link";
import { watchRightClicks } from "./menu/watchRightClicks";
import { underlineMistakes } from "./spelling/underlineMistakes";
import { watchZoom } from "./watchZoom";

/**
 * Runs in every new page and frame before their own scripts.
 * The way out is taken off the global scope first of all, so no script of the page ever sees it.
 */
const page = window as unknown as Record<string, unknown>;
const sendText = page[BINDING] as (text: string) => void;
delete page[BINDING];

if (window === window.top) {
  const { link, receive } = openLink(sendText);
  // The browser shows the shell what is logged, functions included: this is how the way in reaches it.
  console.debug(receive);
  Object.defineProperty(window, "marlevo", { value: createApi(link), enumerable: true });
  window.addEventListener("pointerdown", () => void link.ask("shell:pressed"), { capture: true, passive: true });
  keepSize(link);
  watchZoom(link);
  watchRightClicks(link);
  const lookAgain = underlineMistakes((words) => link.ask("shell:misspelled", words));
  link.on("shell:dictionary-changed", lookAgain);
  keepPage(); // Last: it holds back what none of these has taken.
}
