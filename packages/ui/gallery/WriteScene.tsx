/*
 * Builds the writing screen of an open project: a top bar, an outline on the left, the page with
 * its tools and status bar, and an inspector on the right. The show prop of WriteScene decides
 * which overlays appear and whether the inspector stays. Header and THEMES are exported for the
 * other page scenes, so changes to them reach beyond this screen. The rows and menu items are
 * built once, when the module loads, by small helpers declared further down. Icons are reached
 * through a namespace import of the whole kit, the same package that supplies the named
 * components.
 */
import * as icons from "@marlevo/kit";
import {
  Breadcrumb,
  Button,
  Checkbox,
  Chevron,
  Columns,
  Dialog,
  Dot,
  Field,
  Frame,
  IconButton,
  LineButton,
  ListRow,
  type ListRowProps,
  Menu,
  Notice,
  PageColumn,
  PanelSection,
  Popover,
  ProgressBar,
  RunningHead,
  SearchField,
  Select,
  SideColumn,
  Slider,
  StatusBar,
  Tag,
  Tags,
  TextArea,
  TextInput,
  Toolbar,
  ToolRule,
} from "@marlevo/kit";
import { type ReactNode, useState } from "react";

/** The frame of an open project, with the columns of the writing screen. `show` opens what may float above it. */
export function WriteScene({ show }: { readonly show: "nothing" | "dialog" | "menu" }) {
  // Makes the search box usable; the outline below it is always the full OUTLINE.
  const [query, setQuery] = useState("");
  // With "menu" the notice and the context menu appear and the inspector goes, leaving its width
  // to the page; with "dialog" the inspector stays and the dialog is added; with "nothing" only
  // the inspector is left. The menu opens at a fixed point and its onClose does nothing, so it
  // remains for as long as show says so. Outline titles are used as keys and must be unique. In
  // the status bar, the span needs a key because it is an element within an array; the strings
  // around it do not.
  return (
    <Frame>
      <Header mode="Escribir" />
      {show === "menu" && (
        <Notice kind="warning" onDismiss={nothing} dismissLabel="Cerrar aviso">
          Este documento cambió en otro lado. Cargué la versión del disco y guardé lo que escribiste como «copia en
          conflicto» en la lista de escenas.
        </Notice>
      )}
      <Columns>
        <SideColumn side="left" aria-label="Estructura de la saga">
          <SearchField strip label="Buscar en toda la saga" value={query} onChange={setQuery} />
          <LineButton>Buscar y reemplazar…</LineButton>
          <LineButton>Glosario (3 sin definir)</LineButton>
          <div className="gallery__tree">
            {OUTLINE.map((row) => (
              <ListRow key={String(row.title)} {...row} />
            ))}
          </div>
          <div className="gallery__binder-foot">
            <LineButton>+ Nueva escena</LineButton>
            <LineButton>+ Nueva carpeta</LineButton>
            <LineButton>Importar carpeta…</LineButton>
            <LineButton>+ Ficha de la Biblia…</LineButton>
          </div>
        </SideColumn>
        <PageColumn>
          <FormatTools />
          <div className="gallery__page" />
          <StatusBar
            facts={[
              "378 palabras",
              "≈ 1,5 páginas",
              "Hoy 378 de 600",
              <span key="place" className="mlv-cut">
                La campana que no quiso sonar de I. La fundición
              </span>,
              "Guardado",
            ]}
          >
            <Popover icon={<icons.SoundIcon />} label="Sonido ambiental" text="Lluvia">
              <Slider label="Volumen: 40 %" value={40} min={0} max={100} onChange={nothing} />
            </Popover>
            <Popover icon={<icons.ClockIcon />} label="Pomodoro" text="Trabajo 18:24">
              <Button>Empezar</Button>
            </Popover>
          </StatusBar>
        </PageColumn>
        {show !== "menu" && <Inspector />}
      </Columns>
      {show === "dialog" && <ReplaceDialog />}
      {show === "menu" && <Menu label="Texto" at={{ x: 830, y: 512 }} items={CONTEXT_ITEMS} onClose={nothing} />}
    </Frame>
  );
}

/**
 * The top bar for any mode. The given mode is compared with the visible names of the tabs, so it
 * must match one exactly, as "Corcho" does; another string would leave no tab pressed. The tabs
 * have no click handler, because the mode belongs to the caller.
 */
export function Header({ mode }: { readonly mode: string }) {
  // Each header keeps its own choice, and it only changes what this select shows. The first value
  // must be one from THEMES.
  const [theme, setTheme] = useState("paper");
  // The export, panel and full-view tools, and the rule that closes them off, belong to "Escribir"
  // alone. In other modes the actions begin with the select, so no stray rule is left at the edge.
  return (
    <RunningHead
      place={
        <>
          <IconButton icon={<icons.BackIcon />} label="Volver" />
          <IconButton icon={<icons.ForwardIcon />} label="Adelante" disabled />
          <Breadcrumb
            label="Ubicación"
            path={[
              "Las campanas de Ardemar",
              "Manuscrito",
              "El bronce dormido",
              "I. La fundición",
              "La campana que no quiso sonar",
            ]}
          />
        </>
      }
      modes={
        <nav aria-label="Modos de trabajo">
          {["Escribir", "Corcho", "Lore", "Creatividad", "Mapas", "Maquetar"].map((name) => (
            <button key={name} type="button" className="mlv-tab" aria-pressed={name === mode}>
              {name}
            </button>
          ))}
        </nav>
      }
      actions={
        <>
          {mode === "Escribir" && (
            <>
              <IconButton>Maquetar libro</IconButton>
              <IconButton icon={<icons.WordIcon />} label="Exportar a Word…" />
              <IconButton icon={<icons.PanelIcon />} label="Panel de la escena" pressed />
              <IconButton icon={<icons.ExpandIcon />} label="Modo inmersivo" />
              <ToolRule />
            </>
          )}
          <Select quiet label="Aspecto" value={theme} onChange={setTheme} options={THEMES} />
          <IconButton icon={<icons.KeyboardIcon />} label="Atajos" />
          <IconButton>Miradela</IconButton>
          <IconButton>Nube ✓</IconButton>
          <IconButton>Seguridad</IconButton>
        </>
      }
      status={<span className="gallery__saved">Guardado</span>}
      moreText="Más"
      exits={
        <>
          <IconButton>Proyectos</IconButton>
          <IconButton>Compilar</IconButton>
        </>
      }
    />
  );
}

/**
 * Used by Header and by the home page, which both name "paper" directly; renaming that value means
 * changing those places too.
 */
export const THEMES = [
  { value: "paper", text: "Papel" },
  { value: "porcelain", text: "Porcelana" },
  { value: "dark", text: "Oscuro" },
];

/**
 * The row of formatting controls above the page. Only the paragraph style can be changed; the
 * checkboxes in the popovers are fixed as ticked.
 */
function FormatTools() {
  // Holds the visible name, since the options below use the text as their value.
  const [style, setStyle] = useState("Párrafo");
  // Gives each option the same value and text, so "Párrafo" above finds its match. Renaming the
  // first style requires the same change in the initial state.
  const styles = ["Párrafo", "Título", "Subtítulo", "Epígrafe"].map((text) => ({ value: text, text }));
  return (
    <Toolbar aria-label="Formato">
      <Select
        quiet
        label="Estilo del párrafo"
        value={style}
        onChange={setStyle}
        options={styles}
        className="gallery__style"
      />
      <ToolRule />
      <IconButton icon={<icons.BoldIcon />} label="Negrita" />
      <IconButton icon={<icons.ItalicIcon />} label="Cursiva" />
      <IconButton icon={<icons.UnderlineIcon />} label="Subrayado" />
      <IconButton icon={<icons.SearchIcon />} label="Buscar en la escena" hint="Ctrl+L" />
      <Popover label="Marcar" text="Marcar">
        <Button>Quitar marcas</Button>
        <p className="mlv-small">Son marcas para ti: no salen en el libro ni cambian el texto.</p>
      </Popover>
      <Popover label="Revisar" text="Revisar">
        <Checkbox label="Repeticiones" checked onChange={nothing} />
      </Popover>
      <IconButton icon={<icons.BookmarkIcon />} label="Señalador" />
      <ToolRule />
      <IconButton icon="—" label="Insertar raya de diálogo" />
      <IconButton icon={<icons.SceneBreakIcon />} label="Separador de escena" />
      <ToolRule />
      <IconButton icon={<icons.ClearStylesIcon />} label="Quitar estilos" />
      <IconButton icon={<icons.FindTitlesIcon />} label="Buscar títulos" />
      <IconButton icon={<icons.SplitIcon />} label="Dividir en capítulos" disabled />
      <Popover label="Formato" text="Formato">
        <Checkbox label="Justificar" checked onChange={nothing} />
      </Popover>
    </Toolbar>
  );
}

/**
 * The right column, about the scene selected in OUTLINE. Title, tags and counts are repeated here
 * by hand, so an edit to that scene has to be made in both places.
 */
function Inspector() {
  // The inputs use defaultValue, so they can be typed in without state, but the progress bar does
  // not follow the goal: it stays at 378 of 900, which is 42 %. The tag input has its own
  // aria-label because its Field is a group that also holds the tags and their remove buttons.
  return (
    <SideColumn side="right" aria-label="Escena">
      <PanelSection title="Escena">
        <div>
          <p className="gallery__scene-title">La campana que no quiso sonar</p>
          <p className="mlv-small">Última modificación: 14/3/2025, 09:41:26</p>
        </div>
      </PanelSection>
      <PanelSection title="Ficha">
        <Field label="Sinopsis">
          <TextArea
            own
            rows={4}
            defaultValue="Iria y Quell velan una campana sin grieta que no suena. El Concejo exige oírla el domingo."
          />
        </Field>
        <Field label="Estado">
          <TextInput defaultValue="Borrador" />
        </Field>
        <Field label="Objetivo de palabras">
          <TextInput defaultValue="900" />
          <ProgressBar label="Objetivo de palabras" value={378} max={900} text="378 de 900 palabras (42 %)" />
        </Field>
        <Field group label="Etiquetas">
          <Tags>
            {["Iria", "campana muda", "invierno"].map((tag) => (
              <Tag key={tag} onRemove={nothing} removeLabel={`Quitar la etiqueta ${tag}`}>
                {tag}
              </Tag>
            ))}
          </Tags>
          <TextInput placeholder="Escribe una y pulsa Enter" aria-label="Etiquetas" />
        </Field>
      </PanelSection>
      <PanelSection title="Asistente">
        <div className="gallery__buttons">
          <Button>Corregir</Button>
          <Button>Analizar escena</Button>
          <Button>Ideas</Button>
        </div>
      </PanelSection>
      <PanelSection title="Versiones" />
    </SideColumn>
  );
}

/**
 * Takes no onClose and gives its buttons no handler: WriteScene alone decides when it is mounted,
 * through show.
 */
function ReplaceDialog() {
  // The three checkboxes are controlled with constant values, so the dialog always looks the same,
  // with only the first ticked.
  return (
    <Dialog
      title="Buscar y reemplazar"
      actions={
        <>
          <Button>Cancelar</Button>
          <Button kind="primary">Reemplazar 12</Button>
        </>
      }
    >
      <div className="gallery__halves">
        <Field label="Buscar">
          <TextInput own defaultValue="Concejo" />
        </Field>
        <Field label="Reemplazar con">
          <TextInput own defaultValue="Cabildo" />
        </Field>
      </div>
      <div className="gallery__line">
        <Checkbox label="Distinguir mayúsculas" checked onChange={nothing} />
        <Checkbox label="Solo palabras completas" checked={false} onChange={nothing} />
        <Checkbox label="Colocar cursiva" checked={false} onChange={nothing} />
      </div>
      <p className="mlv-small">
        Antes de cambiar cada escena se guarda una instantánea: podrás volver atrás desde «Versiones».
      </p>
    </Dialog>
  );
}

/**
 * The first item has no onChoose and acts as a remark above the choices. Passing choice straight
 * to map works because it takes one parameter; map also hands over the index, which a second
 * parameter would silently receive. Cortar is spread so that apart can be added to it.
 */
const CONTEXT_ITEMS = [
  { text: "Repetida cerca: «metal» se nota al leer; cambia una o reformula" },
  ...["Cambiar por «bronce»", "Agregar nota aquí", "Colocar señalador", "Enviar al glosario"].map(choice),
  { ...choice("Cortar"), apart: true },
  ...["Copiar", "Pegar", "Seleccionar todo"].map(choice),
];

/**
 * Must stay a function declaration: CONTEXT_ITEMS calls it while the module loads, before this
 * point is reached, and only declarations are hoisted with their body. A const arrow function here
 * would throw at import.
 */
function choice(text: string) {
  return { text, onChoose: nothing };
}

/**
 * A tree written flat, in the order shown: a row belongs to the nearest row above it with a
 * smaller depth. Nothing hides the content of a closed folder, so its rows are simply not listed:
 * "III. El molde roto" is closed and is followed at once by a folder of depth 1. "La torre sin
 * voz" puts book after the spread, so "teal" replaces the "clay" set by the helper.
 */
const OUTLINE: readonly ListRowProps[] = [
  root("Manuscrito", <Chevron open />),
  folder("El bronce dormido", 1, true),
  folder("I. La fundición", 2, true),
  {
    ...scene("La campana que no quiso sonar", <Dot tone="draft" />),
    selected: true,
    actions: (
      <>
        <IconButton icon={<icons.PencilIcon />} label="Renombrar" />
        <IconButton icon={<icons.TrashIcon />} label="Mover a la papelera" />
      </>
    ),
  },
  scene("El ciego de la Lonja", <Dot tone="review" />),
  scene("Tres cartas del Concejo", <Dot tone="idea" />),
  folder("II. Agua bajo la nave", 2, true),
  scene("Lo que oyó Bruno Marlasca en el pozo", <Dot tone="final" />),
  scene("Nieve en los badajos", <Dot />),
  folder("III. El molde roto", 2, false),
  { ...folder("La torre sin voz", 1, false), book: "teal" },
  root("Biblia", <Chevron open={false} />),
  root("Notas", <Chevron open={false} />),
  root("Investigación", <Chevron open={false} />),
  root("Papelera", <Dot />),
];

/**
 * Leaves depth and book unset, as these rows belong to no book. The lead is a parameter because
 * Papelera has a dot where the others have a chevron. Hoisting matters here, as for folder and
 * scene: OUTLINE calls all three above their declarations.
 */
function root(title: string, lead: ReactNode): ListRowProps {
  return { kind: "root", title, lead };
}

/**
 * The open flag only turns the chevron; whether children are visible depends on the rows listed in
 * OUTLINE. Folders are used at depth 1 for a book and 2 for a chapter.
 */
function folder(title: string, depth: number, open: boolean): ListRowProps {
  return { kind: "folder", title, depth, lead: <Chevron open={open} />, book: "clay" };
}

/**
 * Fixed at depth 3, one below the chapter folders, so a scene placed directly under a book would
 * need its depth overridden. It sets no kind and leaves that to ListRow.
 */
function scene(title: string, lead: ReactNode): ListRowProps {
  return { title, depth: 3, lead, book: "clay" };
}

/**
 * Read by choice during module load, so it too has to be a hoisted declaration and not a const.
 */
function nothing(): void {}
