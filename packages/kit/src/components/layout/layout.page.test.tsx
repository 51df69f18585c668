import { useState } from "react";
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { resizeWindow, show } from "../../testing/show";
import { Dialog } from "../base/Dialog";
import { IconButton } from "../base/IconButton";
import { Popover } from "../base/Popover";
import { ToolLine } from "./Columns";
import { RunningHead } from "./Frame";

const button = (name: string) => page.getByRole("button", { name, exact: true });
const names = () =>
  [...document.querySelectorAll("button")].map(({ ariaLabel, textContent }) => ariaLabel ?? textContent);

test("a line of tools shows what fits and opens the rest in its old order", async () => {
  const onDash = vi.fn();
  show(
    <div style={{ width: 400 }}>
      <ToolLine
        aria-label="Formato"
        moreText="Más"
        late={[
          <IconButton key="mark">Marcar</IconButton>,
          <IconButton key="dash" icon="—————————————————" label="Raya" onClick={onDash} />,
        ]}
      >
        <IconButton>Párrafo</IconButton>
      </ToolLine>
    </div>,
  );
  const line = page.getByRole("toolbar").element() as HTMLElement;
  const box = line.parentElement as HTMLElement;
  const height = line.offsetHeight;
  expect(names()).toEqual(["Párrafo", "Marcar", "Raya"]);

  box.style.width = "230px";
  await expect.poll(names).toEqual(["Párrafo", "Marcar", "Más"]);
  box.style.width = "150px";
  await expect.poll(names).toEqual(["Párrafo", "Más"]);
  expect(line.offsetHeight).toBe(height);

  await userEvent.click(button("Más"));
  expect(names()).toEqual(["Párrafo", "Más", "Marcar", "Raya"]);
  await userEvent.click(button("Raya"));
  expect(onDash).toHaveBeenCalledOnce();
  expect(names()).toEqual(["Párrafo", "Más"]);

  box.style.width = "400px";
  await expect.poll(names).toEqual(["Párrafo", "Marcar", "Raya"]);
});

function Head() {
  const [open, setOpen] = useState(false);
  return (
    <>
      <RunningHead
        place="El faro"
        modes={<button type="button">Escribir</button>}
        actions={
          <>
            <IconButton onClick={() => setOpen(true)}>Atajos</IconButton>
            <Popover label="Sonido" text="Sonido">
              <IconButton>Lluvia</IconButton>
            </Popover>
          </>
        }
        status={<span>Guardado</span>}
        exits={<IconButton>Proyectos</IconButton>}
        moreText="Más"
      />
      {open && <Dialog title="Atajos" onClose={() => setOpen(false)} />}
    </>
  );
}

test("a small window keeps its head on one line, and the keyboard finds its way back from behind it", async () => {
  await resizeWindow(720, 450);
  show(<Head />);
  expect(names()).toEqual(["Escribir", "Más"]);
  await expect.element(page.getByText("Guardado")).toBeVisible();

  button("Más").element().focus();
  await userEvent.keyboard("{Enter}{ArrowDown}");
  await expect.element(button("Atajos")).toHaveFocus();
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByRole("dialog")).toBeVisible();
  await userEvent.keyboard("{Escape}");
  await expect.element(button("Más")).toHaveFocus();

  await userEvent.click(button("Más"));
  await userEvent.click(button("Sonido"));
  await userEvent.click(button("Lluvia"));
  await expect.element(button("Lluvia")).toBeVisible(); // a panel opened from there stays
  await userEvent.keyboard("{Escape}");
  await expect.element(button("Sonido")).toHaveFocus();
  await userEvent.click(page.getByText("El faro"));
  expect(names()).toEqual(["Escribir", "Más"]);

  await userEvent.click(button("Más"));
  await userEvent.keyboard("{Shift>}{Tab}{/Shift}"); // or the tools would lie over what has the keyboard then
  expect(names()).toEqual(["Escribir", "Más"]);
});
