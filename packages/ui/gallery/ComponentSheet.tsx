/*
 * Renders a gallery page of the kit's components, sorted into titled samples that stand in two
 * columns. ComponentSheet only places the groups; a group that needs state keeps its own, so no
 * data passes between siblings. Buttons, Rows and Cards share one pattern: a table of state names
 * and props is mapped over, and the props are spread onto the component next to a caption with the
 * state's name. Sample supplies the heading and frame, while Row and Caption build the labelled
 * cells. Callbacks that the gallery has no use for receive nothing, so dismissing a notice or
 * removing a tag leaves the sheet as it was.
 */
import {
  Button,
  Card,
  Checkbox,
  Chevron,
  Dialog,
  Disclosure,
  Dot,
  EmptyText,
  Entry,
  Field,
  IconButton,
  ListRow,
  type ListRowProps,
  MenuButton,
  Notice,
  Popover,
  ProgressBar,
  Radio,
  SearchField,
  Select,
  Slider,
  Tabs,
  Tag,
  Tags,
  TextArea,
  TextInput,
  ToggleGroup,
} from "@marlevo/kit";
import { type ReactNode, useState } from "react";
import * as icons from "../../kit/src/components/icons/icons";

/** Every base component in every state. */
export function ComponentSheet() {
  // The groups take no props, so they can be reordered or moved to the other column freely. Things
  // yields three samples and the others one each, which matters when balancing the two columns.
  return (
    <main className="gallery">
      <div className="gallery__column">
        <Types />
        <Buttons />
        <Fields />
        <Notices />
        <Icons />
      </div>
      <div className="gallery__column">
        <Rows />
        <Cards />
        <Choices />
        <Floating />
        <Things />
      </div>
    </main>
  );
}

/**
 * Pairs each text style with a caption naming its class and measures. The captions are typed by
 * hand and not read from the styles, so a change in the stylesheet has to be repeated here.
 */
function Types() {
  // The third item of each tuple is both the caption and the React key, so it must stay unique.
  // The sample texts are free to repeat.
  const sizes: readonly (readonly [className: string, text: string, use: string])[] = [
    ["gallery__app-name", "Tindra Dideviv", "48/56 Newsreader"],
    ["mlv-title", "I. La fundición", "mlv-title 28/40"],
    ["mlv-title mlv-title--dialog", "Buscar y reemplazar", "mlv-title--dialog 24/32"],
    ["mlv-name mlv-name--large", "Iria Solvane", "mlv-name--large 20/24, 500"],
    ["mlv-name", "El ciego de la Lonja", "mlv-name 18/24, 500"],
    ["mlv-own", "Toca el bronce con las yemas.", "mlv-own 16/24"],
    ["mlv-snippet", "Ciudad de fundidores, al pie de la nieve.", "mlv-snippet 15/20"],
    ["mlv-to-come", "Sin sinopsis todavía.", "mlv-to-come 16/24"],
    ["mlv-heading", "Recuento", "mlv-heading 13/20, 600"],
    ["", "Carpeta", "13/20 Inter"],
    ["mlv-label", "Autor o autora", "mlv-label 12/16, 500"],
    ["mlv-small", "378 de 900 palabras (42 %)", "mlv-small 12/16"],
  ];
  // The key sits on Row because Row is what the map returns; the paragraph and its caption then
  // land as neighbours directly inside gallery__type.
  return (
    <Sample name="Type">
      <div className="gallery__type">
        {sizes.map(([className, text, use]) => (
          <Row key={use}>
            <p className={className}>{text}</p>
            <Caption>{use}</Caption>
          </Row>
        ))}
      </div>
    </Sample>
  );
}

/**
 * Lays out a matrix with one column per state and one line per kind of button. Every line must
 * yield six children, a caption and five cells, to match the header line.
 */
function Buttons() {
  // The const assertion keeps the state names and prop values as literal types, which lets the
  // comparison with "pressed" below be checked by the compiler. Pointer and focus are requested
  // through class names, so they show without a real pointer or keyboard focus; pressed and off go
  // through ordinary props.
  const states = [
    ["rest", {}],
    ["pointer", { className: "as-hover" }],
    ["focus", { className: "as-focus-visible" }],
    ["pressed", { pressed: true }],
    ["off", { disabled: true }],
  ] as const;
  // Spread before the state's props in the text tool line. No state sets expanded, so all five of
  // those buttons are shown collapsed.
  const open = { expanded: false } as const;
  // The bare i element fills the corner above the line names, so the header also has six children.
  // For primary and link the pressed cell keeps its span but holds no button: dropping the span
  // too would shift the off button one column to the left. Four kinds by five states therefore
  // give 20 cells and 18 buttons.
  return (
    <Sample name="Buttons">
      <div className="gallery__states">
        <i />
        {states.map(([state]) => (
          <Caption key={state}>{state}</Caption>
        ))}
        {(["primary", "outline", "quiet", "link"] as const).map((kind) => (
          <Row key={kind}>
            <Caption>{kind}</Caption>
            {states.map(([state, props]) => (
              <span key={state}>
                {!(state === "pressed" && (kind === "primary" || kind === "link")) && (
                  <Button kind={kind} {...props}>
                    {kind === "link" ? "Renombrar" : "Abrir"}
                  </Button>
                )}
              </span>
            ))}
          </Row>
        ))}
        <Caption>tool</Caption>
        {states.map(([state, props]) => (
          <span key={state}>
            <IconButton icon={<icons.BookmarkIcon />} label="Señalador" hint="Ctrl+Alt+B" {...props} />
          </span>
        ))}
        <Caption>tool, text</Caption>
        {states.map(([state, props]) => (
          <span key={state}>
            <IconButton {...open} {...props}>
              Ver
            </IconButton>
          </span>
        ))}
      </div>
    </Sample>
  );
}

/**
 * Shows the form controls at rest, focused, disabled, with a hint and with an error. Floating
 * mounts this group twice more inside its form dialog, and each copy has its own state, so typing
 * in one does not change another.
 */
function Fields() {
  // The search field is controlled, so it needs this state to accept typing. The plain text inputs
  // use defaultValue and look after themselves.
  const [query, setQuery] = useState("");
  // Shared by the working select and the disabled one, so the disabled copy follows whatever is
  // chosen in the first. The value must be one of those listed in books.
  const [book, setBook] = useState("all");
  // Drives several checkboxes at once. EPUB shows the opposite of Word: at the start ticked is
  // true, so Word is on and EPUB off; ticking EPUB passes true, stores false, and the two swap.
  const [ticked, setTicked] = useState(true);
  // Holds "book" or "chapter". The second radio tests for anything other than "book", so exactly
  // one of the pair is checked whatever the string is.
  const [scope, setScope] = useState("book");
  // Must stay within the slider's 0 to 20. The label is built from the same value, so it reads
  // "Habitaciones: 8" at first and changes with each move.
  const [rooms, setRooms] = useState(8);
  // Covers three cases for the select: an option without a group, two short ones under a shared
  // group, and a title long enough to test how the control copes with its width. Options of one
  // group are kept next to each other.
  const books = [
    { value: "all", text: "Todo el Manuscrito" },
    { value: "bronze", text: "El bronce dormido", group: "Las campanas de Ardemar" },
    { value: "tower", text: "La torre sin voz", group: "Las campanas de Ardemar" },
    {
      value: "long",
      text: "Lo que calla el agua, o la última fundición de los hermanos Marlasca",
      group: "Las campanas de Ardemar",
    },
  ];
  // The checkboxes with focus and switched off have a constant checked, so they stay ticked
  // whatever the state holds. The last checkbox stands outside the line because it carries a hint,
  // and it reads the same ticked value as Word.
  return (
    <Sample name="Fields">
      <div className="gallery__thirds">
        <Field label="Autor o autora">
          <TextInput own defaultValue="Elena Marchán" />
        </Field>
        <Field label="Foco">
          <TextInput own defaultValue="Elena Marchán" className="as-focus" />
        </Field>
        <Field label="Apagado">
          <TextInput own defaultValue="Elena Marchán" disabled />
        </Field>
        <Field label="Palabras por día" hint="Cuenta lo que escribes hoy.">
          <TextInput placeholder="Sin objetivo" />
        </Field>
        <Select label="Libro" value={book} options={books} onChange={setBook} />
        <Field label="Título" error="Escribe primero el título.">
          <TextInput own />
        </Field>
        <SearchField label="Buscar en las fichas" value={query} onChange={setQuery} />
        <Select label="Apagado" value={book} options={books} onChange={setBook} disabled />
        <Field label="Sinopsis">
          <TextArea own rows={2} defaultValue="Iria y Quell velan una campana que no suena." />
        </Field>
      </div>
      <div className="gallery__line">
        <Checkbox label="EPUB" checked={!ticked} onChange={(on) => setTicked(!on)} />
        <Checkbox label="Word (.docx)" checked={ticked} onChange={setTicked} />
        <Checkbox label="Con foco" checked onChange={setTicked} className="gallery__focused" />
        <Checkbox label="Apagada" checked onChange={setTicked} disabled />
        <Radio label="Todo el libro" name="scope" checked={scope === "book"} onChange={() => setScope("book")} />
        <Radio label="Este capítulo" name="scope" checked={scope !== "book"} onChange={() => setScope("chapter")} />
      </div>
      <Checkbox label="Colocar cursiva" hint="También en lo que ya estaba." checked={ticked} onChange={setTicked} />
      <Slider label={`Habitaciones: ${rooms}`} value={rooms} min={0} max={20} onChange={setRooms} />
    </Sample>
  );
}

/**
 * Shows the three kinds of notice with real sentences, since their length decides how the text
 * wraps beside the dismiss button.
 */
function Notices() {
  // No state records a dismissal: the handler does nothing, and the three notices go on being
  // rendered.
  return (
    <Sample name="Notices">
      <div className="gallery__notices">
        <Notice kind="info" onDismiss={nothing} dismissLabel="Cerrar aviso">
          Se creó «La torre sin voz (copia)», una copia independiente. El original no cambió.
        </Notice>
        <Notice kind="warning" onDismiss={nothing} dismissLabel="Cerrar aviso">
          No se puede mover una carpeta dentro de sí misma.
        </Notice>
        <Notice kind="error" onDismiss={nothing} dismissLabel="Cerrar aviso">
          No se pudo guardar. Tu texto sigue en pantalla y se reintentará solo.
        </Notice>
      </div>
    </Sample>
  );
}

/**
 * Draws whatever the icons module exports, so a new icon appears without an edit here. That is why
 * the module is imported by its path and not through the package, whose exports also include
 * Button, Card and the rest. Any runtime export added there that is not a component would be
 * rendered as one and break this group.
 */
function Icons() {
  // Entries of a module namespace come in sorted order of export name, not in the order of the
  // source. The title attribute reveals the name on hover.
  return (
    <Sample name="Icons">
      <div className="gallery__line">
        {Object.entries(icons).map(([name, Icon]) => (
          <span key={name} title={name}>
            <Icon />
          </span>
        ))}
      </div>
    </Sample>
  );
}

/**
 * Starts from one ordinary row and lets each state override part of it. A new state needs only a
 * new line in the table, with a name not used before, as the name is also the key.
 */
function Rows() {
  // One element reused by all the rows. This is fine because React elements are only descriptions;
  // each row mounts its own pair of buttons.
  const actions = (
    <>
      <IconButton icon={<icons.PencilIcon />} label="Renombrar" />
      <IconButton icon={<icons.TrashIcon />} label="Mover a la papelera" />
    </>
  );
  // Partial, because the required props come from the defaults in the JSX below. The explicit
  // book: undefined in the trash and root lines is needed: a spread copies the undefined over
  // "teal", whereas leaving the property out would keep the colour.
  const states: readonly (readonly [string, Partial<ListRowProps>])[] = [
    ["rest", {}],
    ["pointer", { className: "as-hover" }],
    ["focus", { className: "as-focus-visible" }],
    ["selected", { selected: true }],
    ["dragged", { dragged: true }],
    ["drop before", { drop: "before" }],
    ["drop inside", { drop: "inside", kind: "folder", lead: <Chevron open={false} /> }],
    ["in the trash", { kind: "trashed", book: undefined }],
    ["a long title", { title: "Lo que oyó Bruno Marlasca en el pozo, la noche en que se heló el río", selected: true }],
    ["root", { kind: "root", depth: 0, book: undefined, title: "Manuscrito", lead: <Chevron open /> }],
  ];
  // The spread must come last for the overrides to win. For the line "drop inside", kind becomes
  // folder and the chevron replaces the review dot, while title, depth 1 and book "teal" remain
  // from the defaults.
  return (
    <Sample name="Rows">
      <div className="gallery__rows">
        {states.map(([state, props]) => (
          <Row key={state}>
            <div className="gallery__panel">
              <ListRow
                title="Nieve en los badajos"
                depth={1}
                book="teal"
                lead={<Dot tone="review" hint="En revisión" />}
                actions={actions}
                tabIndex={0}
                {...props}
              />
            </div>
            <Caption>{state}</Caption>
          </Row>
        ))}
      </div>
    </Sample>
  );
}

/**
 * Shows a card at rest, selected with a drop mark, and dragged, each with a select in its foot.
 */
function Cards() {
  // One value for the three cards, so choosing a status in one changes the select in the others.
  // The tone of the cards is fixed and does not follow it.
  const [status, setStatus] = useState("review");
  const options = [
    { value: "review", text: "En revisión" },
    { value: "draft", text: "Borrador" },
  ];
  // The const assertion keeps "before" a literal; as a plain string it would not fit a prop that
  // accepts only certain words.
  const states = [
    ["rest", {}],
    ["selected; drop before it", { selected: true, drop: "before" }],
    ["dragged", { dragged: true }],
  ] as const;
  // Here the spread stands before foot, so no state in the table can replace the select.
  return (
    <Sample name="Cards">
      <div className="gallery__cards">
        {states.map(([state, props]) => (
          <figure key={state} className="gallery__content">
            <Card
              tone="review"
              book="teal"
              {...props}
              foot={<Select quiet label="Estado" value={status} options={options} onChange={setStatus} />}
            >
              <p className="mlv-small">Escena 2</p>
              <h3 className="mlv-name">El ciego de la Lonja</h3>
              <p className="mlv-snippet">Toca el bronce con las yemas y dice un nombre.</p>
            </Card>
            <Caption>{state}</Caption>
          </figure>
        ))}
      </div>
    </Sample>
  );
}

/**
 * Gathers the controls that pick one of several values, then tags with and without a remove
 * button, and a progress bar.
 */
function Choices() {
  // These three values are independent. Each must equal the value, not the text, of an option in
  // its own control: "pages" here, while the reader sees "Páginas".
  const [tab, setTab] = useState("pages");
  const [view, setView] = useState("cards");
  const [status, setStatus] = useState("all");
  // The bar's text is written by hand next to its numbers and must be kept in step with them: 378
  // / 900 = 0.42, hence 42 %.
  return (
    <Sample name="Choices">
      <Tabs
        label="Panel"
        value={tab}
        onChange={setTab}
        tabs={[
          { value: "pages", text: "Páginas" },
          { value: "styles", text: "Estilos" },
          { value: "book", text: "Libro" },
        ]}
      />
      <div className="gallery__line">
        <ToggleGroup
          joined
          label="Cómo ver las fichas"
          value={view}
          onChange={setView}
          options={[
            { value: "cards", text: "Fichas" },
            { value: "outline", text: "Esquema" },
          ]}
        />
        <ToggleGroup
          label="Filtrar por estado"
          value={status}
          onChange={setStatus}
          options={[
            { value: "all", text: "Todas" },
            { value: "draft", text: "Borrador" },
            { value: "final", text: "Final" },
          ]}
        />
      </div>
      <div className="gallery__line">
        <Tags>
          <Tag onRemove={nothing} removeLabel="Quitar la etiqueta invierno">
            invierno
          </Tag>
          <Tag onRemove={nothing} removeLabel="Quitar la etiqueta Ardemar">
            Ardemar
          </Tag>
        </Tags>
        <Tags>
          <Tag>Iria</Tag>
          <Tag>campana muda</Tag>
        </Tags>
      </div>
      <ProgressBar label="Objetivo de palabras" value={378} max={900} text="378 de 900 palabras (42 %)" />
    </Sample>
  );
}

/**
 * Shows what opens above the page: a popover, a menu, and two dialogs opened by buttons. The word
 * card is a plain block that stays in view, so its look can be judged without opening anything.
 */
function Floating() {
  // A single value instead of two flags, so the question and the form can never be open together.
  // Null means neither is.
  const [dialog, setDialog] = useState<"question" | "form" | null>(null);
  // Shared by both dialogs as onClose and by their buttons, so every way out ends in the same
  // state.
  const close = () => setDialog(null);
  // The first menu item has no onChoose and serves as a line of information above the choices. A
  // dialog is mounted only while its name is in the state, so closing the form discards what was
  // typed into its two Fields, and reopening starts afresh. Two copies are used to give the dialog
  // a long content.
  return (
    <Sample name="Above the page">
      <div className="gallery__line">
        <Popover label="Marcar" text="Marcar">
          <Field label="Resaltador">
            <TextInput />
          </Field>
          <Button>Quitar marcas</Button>
          <p className="mlv-small">Son marcas para ti: no salen en el libro ni cambian el texto.</p>
        </Popover>
        <MenuButton
          items={[
            { text: "«Ardemr» no está en el diccionario" },
            { text: "Ardemar", onChoose: nothing },
            { text: "Cortar", onChoose: nothing, apart: true },
            { text: "Copiar", onChoose: nothing },
          ]}
        >
          Menú
        </MenuButton>
        <Button onClick={() => setDialog("question")}>Pregunta</Button>
        <Button onClick={() => setDialog("form")}>Formulario</Button>
      </div>
      <div className="mlv-floating gallery__word-card">
        <b className="mlv-own">Ardemar</b>
        <p className="mlv-small">Lugares</p>
        <p className="mlv-snippet">Ciudad de fundidores, al pie de la nieve.</p>
      </div>
      {dialog === "question" && (
        <Dialog
          alert
          width={440}
          title="¿Quitar «La torre sin voz» de la lista?"
          onClose={close}
          actions={
            <>
              <Button onClick={close}>Cancelar</Button>
              <Button kind="primary" onClick={close}>
                Quitar
              </Button>
            </>
          }
        >
          <p>Tus archivos se quedan donde están.</p>
        </Dialog>
      )}
      {dialog === "form" && (
        <Dialog title="Buscar y reemplazar" onClose={close} actions={<Button onClick={close}>Cancelar</Button>}>
          <Fields />
          <Fields />
        </Dialog>
      )}
    </Sample>
  );
}

/**
 * Groups three small samples: an entry with actions, disclosures closed and open, and the text for
 * an empty list.
 */
function Things() {
  // A fragment, so the three samples become direct children of the column like those of the other
  // groups.
  return (
    <>
      <Sample name="Entries">
        <Entry
          face="M"
          title="Maestro Quell"
          actions={
            <>
              <Button kind="link">Abrir</Button>
              <Button kind="link">Imagen…</Button>
            </>
          }
        >
          <p className="mlv-own">Dirige la fundición desde hace treinta años.</p>
          <p className="mlv-small">862 palabras</p>
        </Entry>
      </Sample>
      <Sample name="Disclosures">
        <div>
          <Disclosure title="Omitidos: 15">Formato no soportado: 15</Disclosure>
          <Disclosure open title="Errores: 1">
            El archivo está vacío.
          </Disclosure>
        </div>
      </Sample>
      <Sample name="Nothing yet">
        <EmptyText action={<Button>Guardar instantánea</Button>}>Aún no hay instantáneas de esta escena.</EmptyText>
      </Sample>
    </>
  );
}

/**
 * Puts a heading over a block of content. Groups rely on it for their outer section, so spacing
 * between samples belongs to gallery__set and not to the groups.
 */
function Sample({ name, children }: { readonly name: string; readonly children: ReactNode }) {
  return (
    <section className="gallery__set">
      <h2 className="mlv-heading">{name}</h2>
      <div className="gallery__content">{children}</div>
    </section>
  );
}

/**
 * Adds no element of its own: it carries the key for a pair or line of cells and lets them sit
 * directly in the parent's layout. Wrapping the children in a div would turn six cells into one.
 */
function Row({ children }: { readonly children: ReactNode }) {
  return children;
}

/**
 * Small text used both for state names and for line names, so it must remain a single element to
 * count as one cell.
 */
function Caption({ children }: { readonly children: ReactNode }) {
  return <p className="mlv-small">{children}</p>;
}

/**
 * Stands in for any callback: a function without parameters is accepted where arguments would be
 * passed.
 */
function nothing(): void {}
