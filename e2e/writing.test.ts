/*
 * Follows an author through the work on a text, from typing and pasting to ordering scenes,
 * replacing names and splitting a book. Each story creates its own project, acts through the
 * keyboard and the visible buttons, and then compares the whole scene or outline with what it
 * should be. In the outline, the dots before a title show how deep it lies. Several stories type
 * again after a large change, which shows that the cursor is still where the author left it.
 */
import { expect } from "vitest";
import { story } from "./story";

story("a dialogue typed with hyphens and straight quotes reads as in a Spanish book", async ({ author }) => {
  await author.createsProject("El faro");
  await author.addsScene("La llegada");
  await author.types('- Ya nadie sube -dijo Inés-. "Nadie", repitió.\n- ¿Y "el otro"?');
  expect(await author.readsScene()).toEqual(["—Ya nadie sube —dijo Inés—. «Nadie», repitió.", "—¿Y «el otro»?"]);
  // Seven words in the first paragraph and three in the second; dashes and quotation marks count
  // for none.
  await author.sees("10 palabras");
});

story("chapters take shape: scenes are dragged, moved by key, thrown away and brought back", async ({ author }) => {
  await author.createsProject("El faro");
  for (const title of ["Uno", "Dos"]) await author.addsScene(title);
  await author.addsFolder("I");
  await author.addsScene("Tres");
  // A scene dropped into a folder goes to its end, after Tres, while Dos is then placed before
  // Tres.
  await author.drags("Uno", "into", "I");
  await author.drags("Dos", "before", "Tres");
  expect(await author.readsOutline()).toEqual(["·I", "··Dos", "··Tres", "··Uno"]);

  for (const _ of ["Tres", "Uno", "I"]) await author.presses("Alt+ArrowDown");
  expect(await author.readsOutline()).toEqual(["·I", "··Tres", "··Uno", "·Dos"]);

  await author.presses("Delete");
  await author.closesAndReopensTheApp();
  await author.sees("Papelera");
  expect(await author.readsOutline()).toEqual(["·I"]);
  await author.page.getByRole("treeitem", { name: "Papelera" }).click();
  // The scene returns to the top level after I, where it was when it was deleted.
  await author.clicks("Restaurar: Dos");
  expect(await author.readsOutline()).toEqual(["·I", "·Dos"]);
});

story("what was written in another program keeps its paragraphs, blank lines and italics", async ({ author }) => {
  await author.createsProject("El faro");
  await author.addsScene("Uno");
  // The outer b element is bold by its tag but normal by its style, so its text must not turn
  // bold. The br between the paragraphs stands for a blank line, and each table cell becomes a
  // paragraph.
  await author.pastes(
    `<b style="font-weight:normal"><p>El <span style="font-style:italic">faro</span>.</p><br><p>Dos.</p></b>
     <table><tr><td>Inés</td><td>Tomás</td></tr></table>`,
  );
  expect(await author.readsScene()).toEqual(["El faro.", "", "Dos.", "Inés", "Tomás"]);
  // Looks for bold as well as italics: if the wrapper counted as bold, more than «faro» would be
  // found.
  const marked = author.page.locator(".ProseMirror :is(em, strong)");
  expect(await marked.allTextContents()).toEqual(["faro"]);
});

story("a name is changed in the open scene, and then in the whole book", async ({ author }) => {
  await author.createsProject("El faro");
  await author.addsScene("Uno");
  await author.types("Inés subió. Inés bajó.");
  await author.addsScene("Dos");
  await author.types("Inés calló. Nadie vio a Inés.");

  // Typing left the cursor at the end; from the start of the scene, the first match is number 1 of
  // 2.
  await author.presses("Control+Home");
  await author.presses("Control+l");
  // Written in lower case, it still finds «Inés».
  await author.types("inés");
  await author.sees("1 de 2");
  await author.page.getByPlaceholder("Reemplazar con").fill("Irene");
  // Enter in this box replaces the current match only, so the second «Inés» stays for the next
  // step.
  await author.presses("Enter");
  expect(await author.readsScene()).toEqual(["Irene calló. Nadie vio a Inés."]);

  await author.clicks("En todo el proyecto…");
  await author.page.getByRole("dialog").getByLabel("Reemplazar con").fill("Irene");
  // One is left in this scene and two are in Uno, which makes 3.
  await author.clicks("Reemplazar 3");
  await author.page.getByRole("dialog").getByRole("button", { name: "Cerrar" }).click();
  expect(await author.readsScene()).toEqual(["Irene calló. Nadie vio a Irene."]);
  await author.opensScene("Uno");
  expect(await author.readsScene()).toEqual(["Irene subió. Irene bajó."]);
});

story("a book that came in one piece is split into its chapters", async ({ author }) => {
  await author.createsProject("El faro");
  await author.addsScene("Todo");
  await author.types("Para Irene.\nCapítulo 1\nNadie subía ya al faro.\nCapítulo 2\nLa libreta estaba a la vista.");
  await author.clicks("Buscar títulos");
  await author.clicks("Marcar 2 líneas");
  await author.clicks("Dividir en capítulos");
  // Two headings give three parts, because the line before the first heading stays behind as a
  // part of its own, in the old scene.
  await author.sees("3 capítulos");
  await author.presses("Enter");
  await author.sees("Escena dividida en 3 capítulos");
  expect(await author.readsOutline()).toEqual(["·Todo", "·Capítulo 1", "·Capítulo 2"]);
  // Typed without a click: after the split the cursor stands at the end of the last chapter.
  await author.types(" Nadie la leyó.");
  expect(await author.readsScene()).toEqual(["Capítulo 2", "La libreta estaba a la vista. Nadie la leyó."]);
  await author.opensScene("Todo");
  expect(await author.readsScene()).toEqual(["Para Irene."]);
});

story("the author closes in the middle of a word, and goes on with it the next day", async ({ author }) => {
  await author.createsProject("El faro");
  await author.addsScene("Uno");
  await author.types("Nadie sub al faro.");
  // One press for each of the nine characters of « al faro.», which leaves the cursor right after
  // «sub».
  for (const _ of " al faro.") await author.presses("ArrowLeft");
  await author.closesAndReopensTheApp();
  await author.sees("al faro.");
  // No click comes first, so the letters land correctly only if the cursor's place was kept along
  // with the text.
  await author.types("ía");
  expect(await author.readsScene()).toEqual(["Nadie subía al faro."]);
});

story("after a name is replaced in the whole book, the author goes on in the same sentence", async ({ author }) => {
  await author.createsProject("El faro");
  await author.addsScene("Uno");
  await author.types("Ana subió al faro. Ana pensaba en ");
  await author.presses("Control+l");
  await author.types("Ana");
  await author.clicks("En todo el proyecto…");
  await author.page.getByRole("dialog").getByLabel("Reemplazar con").fill("Maximiliana");
  await author.clicks("Reemplazar 2");
  await author.page.getByRole("dialog").getByRole("button", { name: "Cerrar" }).click();
  // The cursor was at character 34, the end of the text. Each of the two names before it grows by
  // 8 letters, so the same place in the sentence is now 50.
  await author.clicks("Volver a donde estaba");
  await author.types("Inés.");
  expect(await author.readsScene()).toEqual(["Maximiliana subió al faro. Maximiliana pensaba en Inés."]);
});
