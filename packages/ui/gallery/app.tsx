import { loadFonts } from "@marlevo/kit";
import { createRoot } from "react-dom/client";
import { App } from "../src/App";
import { createMemoryHost } from "../src/host/memoryHost";

/**
 * The whole interface on projects in memory: /app.html, with "?start=empty" as on a new computer.
 * In the console, `host.outside` does what happens outside the window.
 */
const host = createMemoryHost();
Object.assign(window, { host });

if (new URLSearchParams(location.search).get("start") !== "empty") await plantProjects();
await loadFonts();
createRoot(document.getElementById("root") as HTMLElement).render(<App host={host} />);

async function plantProjects(): Promise<void> {
  const series = [
    "El bronce dormido",
    "La torre sin voz",
    "Lo que calla el agua, o la última fundición de los hermanos Marlasca",
  ];
  const archived = ["Primer borrador", "Ejercicios de taller"];
  const loose = ["Cartas a la isla de Sotavela", "Cuentos para antes del frío"];
  const { addNovel } = host.outside;
  for (const title of archived) await host.archiveProject(await addNovel(title), true);
  for (const title of loose) await addNovel(title);
  for (const title of series) await host.setProjectSeries(await addNovel(title), "Las campanas de Ardemar");
}
