import { useState } from "react";
import { describe, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { show } from "../../testing/show";
import { takeFreeKeyboard } from "../focus/keyboardHome";
import { Button } from "./Button";
import { Dialog } from "./Dialog";
import { MenuButton } from "./Menu";
import { Popover } from "./Popover";
import { Select } from "./Select";
import { TextInput } from "./TextInput";

const button = (name: string) => page.getByRole("button", { name, exact: true });
const dialog = (name: string) => page.getByRole("dialog", { name });

/** A button that opens a dialog, which holds whatever is given. */
function Opener({ name, children }: { readonly name: string; readonly children?: React.ReactNode }) {
  const [open, setOpen] = useState(false);
  return (
    <>
      <Button onClick={() => setOpen(true)}>{name}</Button>
      {open && (
        <Dialog title={name} onClose={() => setOpen(false)} actions={<Button>{`Fin de ${name}`}</Button>}>
          {children}
        </Dialog>
      )}
    </>
  );
}

/** A text in which F2 opens a dialog. */
function Scene() {
  const [open, setOpen] = useState(false);
  return (
    <>
      {/* biome-ignore lint/a11y/useSemanticElements: a text editor is an editable element */}
      <div
        contentEditable
        suppressContentEditableWarning
        role="textbox"
        aria-label="Escena"
        tabIndex={0}
        onKeyDown={(event) => event.key === "F2" && setOpen(true)}
      >
        La campana
      </div>
      {open && (
        <Dialog title="Buscar" onClose={() => setOpen(false)}>
          <TextInput aria-label="Palabra" />
        </Dialog>
      )}
    </>
  );
}

interface WorkProps {
  readonly isReplaced: boolean;
  readonly onStart: (finish: () => void) => void;
}

/** A button that is off until its work is finished. */
function Work({ isReplaced, onStart }: WorkProps) {
  const [isBusy, setBusy] = useState(false);
  function start(): void {
    setBusy(true);
    onStart(() => setBusy(false));
  }
  return (
    <Button
      key={isReplaced ? String(isBusy) : ""}
      ref={isReplaced ? takeFreeKeyboard : undefined}
      disabled={isBusy}
      onClick={start}
    >
      Sincronizar
    </Button>
  );
}

describe("a dialog", () => {
  test("keeps the keyboard inside and gives it back when it closes", async () => {
    show(
      <>
        <Opener name="Ajustes">
          <TextInput aria-label="Título" />
        </Opener>
        <Button>Detrás</Button>
      </>,
    );
    await button("Ajustes").click();
    await expect.element(page.getByLabelText("Título")).toHaveFocus();

    await userEvent.keyboard("{Shift>}{Tab}{/Shift}");
    await expect.element(button("Fin de Ajustes")).toHaveFocus();
    await userEvent.keyboard("{Tab}");
    await expect.element(page.getByLabelText("Título")).toHaveFocus();

    button("Detrás").element().focus(); // as a text that has just loaded would
    await expect.element(page.getByLabelText("Título")).toHaveFocus();

    await userEvent.keyboard("{Escape}");
    await expect.element(dialog("Ajustes")).not.toBeInTheDocument();
    await expect.element(button("Ajustes")).toHaveFocus();
  });

  test.each([
    ["is off while it works", false],
    ["gives way to another one meanwhile", true],
  ])("holds the keyboard for a control that %s", async (_case, isReplaced) => {
    let finish = () => {};
    show(
      <Opener name="Nube">
        <Work
          isReplaced={isReplaced}
          onStart={(end) => {
            finish = end;
          }}
        />
      </Opener>,
    );
    await button("Nube").click();
    await button("Sincronizar").click();
    await expect.element(dialog("Nube")).toHaveFocus(); // so that no key acts on what lies behind
    finish();
    await expect.element(button("Sincronizar")).toHaveFocus();
  });

  test("closes alone on Escape, and nothing behind takes the key for its own", async () => {
    const unhandled = vi.fn();
    const listen = (event: KeyboardEvent) => event.defaultPrevented || unhandled();
    window.addEventListener("keydown", listen);
    show(
      <Opener name="Fuera">
        <Opener name="Dentro" />
      </Opener>,
    );
    await button("Fuera").click();
    await button("Dentro").click();
    await userEvent.keyboard("{Escape}");
    await expect.element(dialog("Dentro")).not.toBeInTheDocument();
    await expect.element(dialog("Fuera")).toBeInTheDocument();
    await expect.element(button("Dentro")).toHaveFocus();

    await userEvent.keyboard("{Escape}");
    await expect.element(dialog("Fuera")).not.toBeInTheDocument();
    expect(unhandled).not.toHaveBeenCalled();
    window.removeEventListener("keydown", listen);
  });

  test("leaves the caret of a text where it stood", async () => {
    show(<Scene />);
    await page.getByLabelText("Escena").click();
    await userEvent.keyboard("{Home}{ArrowRight}{ArrowRight}{F2}");
    await expect.element(page.getByLabelText("Palabra")).toHaveFocus();
    await userEvent.keyboard("bronce{Escape}");
    await expect.element(page.getByLabelText("Escena")).toHaveFocus();
    await userEvent.keyboard("_");
    await expect.element(page.getByLabelText("Escena")).toHaveTextContent("La_ campana");
  });

  test("leaves Escape to an open list inside it", async () => {
    show(
      <Opener name="Exportar">
        <Select label="Libro" value="a" options={[{ value: "a", text: "El bronce dormido" }]} onChange={vi.fn()} />
      </Opener>,
    );
    await button("Exportar").click();
    const list = page.getByRole("combobox", { name: "Libro" });
    await list.click();
    await expect.poll(() => list.element().matches(":open")).toBe(true);
    await userEvent.keyboard("{Escape}");
    await expect.poll(() => list.element().matches(":open")).toBe(false);
    await expect.element(dialog("Exportar")).toBeInTheDocument();
  });
});

test("a popover closes on Escape inside it, but stays while the author works elsewhere", async () => {
  show(
    <>
      <Popover label="Marcar" text="Marcar">
        {(close) => <Button onClick={close}>Quitar marcas</Button>}
      </Popover>
      <Button>Texto</Button>
    </>,
  );
  await button("Marcar").click();
  await button("Texto").click();
  await userEvent.keyboard("{Escape}");
  await expect.element(button("Quitar marcas")).toBeInTheDocument();

  await button("Quitar marcas").click();
  await expect.element(button("Quitar marcas")).not.toBeInTheDocument();
  await expect.element(button("Marcar")).toHaveFocus();
});

test("a menu is walked with the arrows and letters, and runs what is chosen", async () => {
  const copy = vi.fn();
  const items = [
    { text: "«Ardemr» no está en el diccionario" },
    { text: "Ardemar", onChoose: vi.fn() },
    { text: "Cortar", onChoose: vi.fn(), apart: true },
    { text: "Copiar", onChoose: copy },
  ];
  show(<MenuButton items={items}>Palabra</MenuButton>);
  const entry = (name: string) => page.getByRole("menuitem", { name });
  await button("Palabra").click();
  await expect.element(entry("Ardemar")).toHaveFocus();
  await userEvent.keyboard("{ArrowUp}{Enter}"); // a greyed entry can be read, not chosen
  await expect.element(entry("«Ardemr»")).toHaveFocus();
  await userEvent.keyboard("{End}");
  await expect.element(entry("Copiar")).toHaveFocus();
  await userEvent.keyboard("cc{Enter}");
  expect(copy).toHaveBeenCalledOnce();
  await expect.element(button("Palabra")).toHaveFocus();

  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByRole("menu", { name: "Palabra" })).toBeInTheDocument();
  await userEvent.keyboard("{Escape}");
  await expect.element(page.getByRole("menu")).not.toBeInTheDocument();
  await expect.element(button("Palabra")).toHaveFocus();
});
