/*
 * Composes three full screens from kit components and fixed sample data: a corkboard of scene
 * cards, a page of lore entries, and a home page. The first two take their top bar from Header,
 * while the home page builds its own corner and borrows only THEMES. CARDS, ENTRIES and SECTIONS
 * feed the lists, and choices turns plain texts into options. Only the search boxes and the lore
 * menu hold state; the other controlled inputs have a fixed value and the handler nothing, so they
 * keep showing the same choice.
 */
import type { Tone } from "@marlevo/kit";
import {
  Button,
  Card,
  Columns,
  Entry,
  Field,
  Frame,
  Grid,
  IconButton,
  LineButton,
  MarginPage,
  MarginSection,
  ProgressBar,
  Screen,
  ScreenHead,
  SearchField,
  Select,
  SideNav,
  Tag,
  Tags,
  TextInput,
  ToggleGroup,
} from "@marlevo/kit";
import { useState } from "react";
import { Header, THEMES } from "./WriteScene";

/** A full page of index cards. */
export function CorkboardScene() {
  // Needed only so that the box accepts typing. The cards come straight from CARDS, whatever the
  // query says.
  const [query, setQuery] = useState("");
  // The goal bar gets a rounded percentage and not word counts: 4.068 of 6.000 is 67.8 %, passed
  // as 68 of 100, so bar and text must be edited together. The index gives the scene number, from
  // 1, and selects the first card alone. Titles are the keys and must differ. A card without a
  // synopsis shows an invitation to write one, and a card without tags gets no Tags block at all.
  return (
    <Frame>
      <Header mode="Corcho" />
      <Screen>
        <ScreenHead
          className="gallery__cork-head"
          title="I. La fundición"
          hint="Arrastra las fichas para reordenar (o Alt+flechas). Doble clic para abrir."
        >
          <Field label="Objetivo de esta carpeta" className="gallery__goal">
            <TextInput defaultValue="6000" />
            <ProgressBar label="Objetivo" value={68} max={100} text="4.068 de 6.000 palabras (68 %)" />
          </Field>
          <ToggleGroup
            joined
            className="gallery__views"
            label="Cómo ver las fichas"
            value="Fichas"
            onChange={nothing}
            options={choices("Fichas", "Esquema")}
          />
          <div className="gallery__folder">
            <Select
              label="Carpeta"
              value="Manuscrito / El bronce dormido / I. La fundición"
              onChange={nothing}
              options={choices("Manuscrito / El bronce dormido / I. La fundición")}
            />
          </div>
        </ScreenHead>
        <div className="gallery__filters">
          <SearchField label="Buscar en las fichas" value={query} onChange={setQuery} />
          <ToggleGroup
            label="Filtrar por estado"
            value="Todas"
            onChange={nothing}
            options={choices("Todas", "Borrador", "En revisión", "Idea", "Final", "Sin estado")}
          />
          <Select
            quiet
            label="Filtrar por etiqueta"
            value="Cualquier etiqueta"
            onChange={nothing}
            options={choices("Cualquier etiqueta")}
          />
        </div>
        <Grid of="cards">
          {CARDS.map(([title, status, tone, synopsis, words, tags], index) => (
            <li key={title}>
              <Card
                tone={tone}
                book="clay"
                selected={index === 0}
                className="gallery__card"
                foot={
                  <>
                    <Select quiet label="Estado" value={status} onChange={nothing} options={choices(status)} />
                    <span className="mlv-small gallery__end">{words} palabras</span>
                    <Button kind="link">Abrir</Button>
                  </>
                }
              >
                <p className="mlv-small">Escena {index + 1}</p>
                <h3 className="mlv-name">{title}</h3>
                {synopsis ? (
                  <p className="mlv-snippet">{synopsis}</p>
                ) : (
                  <p className="mlv-to-come">Sin sinopsis todavía. Haz clic para escribirla.</p>
                )}
                {tags.length > 0 && (
                  <Tags>
                    {tags.map((tag) => (
                      <Tag key={tag}>{tag}</Tag>
                    ))}
                  </Tags>
                )}
              </Card>
            </li>
          ))}
        </Grid>
      </Screen>
    </Frame>
  );
}

/** A full page of entries beside its menu of sections. */
export function LoreScene() {
  // Held for the box alone, as on the corkboard; the list of entries does not depend on it.
  const [query, setQuery] = useState("");
  // Must equal the value of one of SECTIONS for the menu to have a current entry. Choosing another
  // moves the mark in the menu, while the heading and the entries stay those of Personajes.
  const [section, setSection] = useState("Personajes");
  // The face of an entry is the first character of its title, so "Iria Solvane" shows "I".
  // Indexing a string takes one UTF-16 unit, which suits letters but would cut an emoji in half.
  // The paragraph is left out when the text is empty, whereas Tags is rendered even for an entry
  // that has none.
  return (
    <Frame>
      <Header mode="Lore" />
      <Columns>
        <SideNav
          label="Secciones del Lore"
          entries={SECTIONS}
          current={section}
          onChoose={setSection}
          foot={
            <>
              <LineButton>+ Categorías…</LineButton>
              <LineButton>« Ocultar el menú</LineButton>
            </>
          }
        />
        <Screen>
          <ScreenHead
            title="Personajes"
            hint="Fichas de personaje. Cada una es un texto con sus campos listos para rellenar."
          >
            <Button>Exportar a Word…</Button>
            <Button kind="primary">+ Nueva ficha de personaje</Button>
          </ScreenHead>
          <SearchField
            label="Buscar en esta sección"
            value={query}
            onChange={setQuery}
            className="gallery__section-search"
          />
          <Grid of="entries">
            {ENTRIES.map(([title, text, words, tags]) => (
              <li key={title}>
                <Entry
                  face={title[0]}
                  title={title}
                  actions={
                    <>
                      <Button kind="link">Abrir</Button>
                      <Button kind="link">Imagen…</Button>
                    </>
                  }
                >
                  {text && <p className="mlv-own">{text}</p>}
                  <Tags>
                    {tags.map((tag) => (
                      <Tag key={tag}>{tag}</Tag>
                    ))}
                  </Tags>
                  <p className="mlv-small">{words} palabras</p>
                </Entry>
              </li>
            ))}
          </Grid>
        </Screen>
      </Columns>
    </Frame>
  );
}

/** A page of lists, with its headings in the margin. */
export function HomeScene() {
  // The title input has no Field around it, so aria-label gives it its name. The fixed value
  // "paper" has to exist in THEMES. The section of recent projects has no children on purpose of
  // showing a heading alone in the margin.
  return (
    <Frame>
      <Screen className="gallery__home">
        <div className="gallery__corner">
          <IconButton>Nube · Elena Marchán</IconButton>
          <Select quiet label="Aspecto" value="paper" onChange={nothing} options={THEMES} />
        </div>
        <MarginPage>
          <h1 className="gallery__app-name gallery__app-name--home">Tindra Dideviv</h1>
          <p className="gallery__tagline">Escribe tu novela sin perder una sola palabra.</p>
          <MarginSection title="Nuevo proyecto">
            <div className="gallery__start">
              <TextInput own aria-label="Título" placeholder="Por ejemplo: La saga de los faros" />
              <Button kind="primary">Elegir carpeta y crear</Button>
            </div>
            <p className="mlv-small gallery__start-hint">
              Crea un proyecto vacío. Con el proyecto abierto podrás importar tus .docx, .txt, .md y .rtf desde
              «Importar carpeta…»: solo se leen, nunca se modifican.
            </p>
            <Button>Abrir proyecto…</Button>
          </MarginSection>
          <MarginSection title="Proyectos recientes" />
        </MarginPage>
      </Screen>
    </Frame>
  );
}

/**
 * Makes options whose value is the visible text itself. A control fed by it must therefore be
 * given the exact text as its value, accents included: choices("Fichas", "Esquema") pairs with
 * value "Fichas", not with a short code.
 */
function choices(...texts: string[]) {
  return texts.map((text) => ({ value: text, text }));
}

/**
 * Listed in the order of the menu, 17 entries in all. Mapas is written out because choices cannot
 * set apart; the spreads before and after it keep the list flat.
 */
const SECTIONS = [
  ...choices("Todo el Lore", "Personajes", "Lugares", "Criaturas", "Facciones", "Objetos", "Magia y sistemas"),
  ...choices("Idiomas", "Religiones y mitos", "Eventos", "Sin clasificar (2)"),
  { value: "Mapas", text: "Mapas", apart: true },
  ...choices("Mapas dibujados", "Árboles genealógicos", "Redes conceptuales", "Cronología", "Imágenes"),
];

/**
 * CorkboardScene unpacks these by position, so the order of the items matters. The tone may be
 * undefined, for a scene without a status. The word count is a string because it is shown as
 * written, with the Spanish thousands dot: as a number, 1.302 would mean a little over one.
 */
type SceneCard = readonly [title: string, status: string, Tone | undefined, synopsis: string, words: string, string[]];

/**
 * The lines differ so that the grid meets its awkward cases side by side: a very long title, a
 * card with no tags, and one with no tone. Status and tone are separate items and nothing ties
 * them, so change both together.
 */
const CARDS: readonly SceneCard[] = [
  [
    "La campana que no quiso sonar",
    "Borrador",
    "draft",
    "Iria y Quell velan una campana sin grieta que no suena. El Concejo exige oírla el domingo.",
    "378",
    ["Iria", "campana muda", "invierno"],
  ],
  [
    "El ciego de la Lonja",
    "En revisión",
    "review",
    "Toca el bronce con las yemas y dice un nombre que nadie pronuncia desde hace cuarenta años.",
    "1.302",
    ["Oreste", "campana muda"],
  ],
  [
    "Tres cartas del Concejo",
    "Idea",
    "idea",
    "La primera ruega, la segunda ordena. La tercera llega sin sello.",
    "0",
    ["Concejo"],
  ],
  ["Nieve en los badajos", "Sin estado", undefined, "", "212", []],
  [
    "Lo que oyó Bruno Marlasca en el pozo, la noche en que se heló el río",
    "Final",
    "final",
    "Bruno baja a por agua y sube con una voz. No se lo cuenta a su hermana hasta la primavera.",
    "1.030",
    ["Bruno", "agua"],
  ],
];

/**
 * Read by position in LoreScene. The title serves as key and supplies the face, so it must be
 * unique and not empty. Word counts are display strings here too.
 */
const ENTRIES: readonly (readonly [title: string, text: string, words: string, tags: string[]])[] = [
  [
    "Iria Solvane",
    "Aprendiza de fundidora. Oye en el bronce lo que otros solo golpean.",
    "1.204",
    ["El bronce dormido", "protagonista"],
  ],
  [
    "Maestro Quell",
    "Dirige la fundición desde hace treinta años y no ha dicho una mentira en ninguno, salvo la primera.",
    "862",
    ["mentor"],
  ],
  ["Oreste, el ciego de la Lonja", "Tasa monedas y campanas con las yemas de los dedos.", "540", ["La torre sin voz"]],
  [
    "Bruno Marlasca",
    "El menor de los hermanos del agua. Bajó al pozo una noche y subió callado.",
    "391",
    ["agua", "Marlasca"],
  ],
  ["Úrsula Marlasca", "", "0", []],
];

/**
 * Fills the handlers that controlled inputs require, which leaves their fixed values in place.
 */
function nothing(): void {}
