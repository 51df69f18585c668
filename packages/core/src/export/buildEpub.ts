/*
 * Builds an EPUB 3 file in memory from the scenes of a book. chaptersOf makes the chapters,
 * buildEpub escapes the texts once into a Book, and the template functions turn that into the
 * title page, two tables of contents and the package document, which are zipped together. The
 * templates insert what they get as it is, so new text has to be escaped before it enters the
 * Book. File names and ids recur in several templates and must agree.
 */
import { strToU8, type Zippable, zipSync } from "fflate";
import { newId } from "../record/id";
import { chaptersOf, UNTITLED } from "./epubChapters";
import type { ExportScene } from "./readingScene";
import { escapeXml, withoutForbidden } from "./xmlText";

export interface EpubExportOptions {
  readonly title: string;
  readonly author?: string | undefined;
  readonly language?: string;
  /** Tells this book from every other one. */
  readonly identifier?: string;
  /**
   * Given by the caller, not read from the clock here. An invalid date makes toISOString throw,
   * and the build rejects.
   */
  readonly now: Date;
  /** A scene that opens without a chapter title gets its own title as one. */
  readonly sceneTitleAsChapter?: boolean;
}

export interface BuiltEpub {
  readonly bytes: Uint8Array;
  readonly chapters: number;
  readonly words: number;
}

/** The e-book as readers and shops take it, with a second table of contents for older devices. */
export async function buildEpub(scenes: readonly ExportScene[], options: EpubExportOptions): Promise<BuiltEpub> {
  const { chapters, words } = chaptersOf(scenes, options.sceneTitleAsChapter);
  // A blank title becomes UNTITLED and a blank language "es". Without an identifier each build
  // gets a new one, so two exports of the same book count as different books. The date is cut
  // after the seconds, because the format allows no fraction: "09:05:07.123Z" ends as "09:05:07Z".
  // Chapter files are numbered from cap-001.
  const book: Book = {
    title: escapeXml(withoutForbidden(options.title).trim() || UNTITLED),
    author: escapeXml(options.author ?? "").trim(),
    language: escapeXml(options.language?.trim() || "es"),
    identifier: escapeXml(options.identifier ?? `urn:tindra:${newId().toLowerCase()}`),
    modified: `${options.now.toISOString().slice(0, 19)}Z`,
    pages: chapters.map(({ title, html }, i) => ({
      file: `cap-${String(i + 1).padStart(3, "0")}.xhtml`,
      title: escapeXml(title),
      html,
    })),
  };
  // Readers look for the type at the very beginning of the file, unpacked.
  const files: Zippable = {
    mimetype: [strToU8("application/epub+zip"), { level: 0 }],
    "META-INF/container.xml": strToU8(CONTAINER),
    "OEBPS/style.css": strToU8(CSS),
    "OEBPS/title.xhtml": strToU8(titlePage(book)),
    ...Object.fromEntries(
      book.pages.map(({ file, title, html }) => [`OEBPS/${file}`, strToU8(xhtml(book, title, html))]),
    ),
    "OEBPS/nav.xhtml": strToU8(navigation(book)),
    "OEBPS/toc.ncx": strToU8(ncx(book)),
    "OEBPS/content.opf": strToU8(packageDocument(book)),
  };
  return { bytes: zipSync(files), chapters: chapters.length, words };
}

/** All its texts are escaped. */
interface Book {
  readonly title: string;
  /** Empty when nobody signs it. */
  readonly author: string;
  readonly language: string;
  readonly identifier: string;
  readonly modified: string;
  /**
   * In reading order: both tables of contents and the spine follow it.
   */
  readonly pages: readonly Page[];
}

interface Page {
  /**
   * A bare name without a folder. The files that link to it lie beside it in OEBPS, so the name
   * works as a relative link.
   */
  readonly file: string;
  readonly title: string;
  /**
   * Already markup, and placed in the body unchanged; escaping it would print the tags.
   */
  readonly html: string;
}

function titlePage(book: Book): string {
  // An empty author makes the whole expression empty, so no paragraph is written.
  const author = book.author && `\n<p class="autor">${book.author}</p>`;
  return xhtml(book, book.title, `<p class="titulo">${book.title}</p>${author}`);
}

function navigation(book: Book): string {
  return xhtml(
    book,
    book.title,
    `<nav epub:type="toc" id="toc">
<h1>Índice</h1>
<ol>
${linesOf(contentsOf(book), ({ file, title }) => `<li><a href="${file}">${title}</a></li>`)}
</ol>
</nav>`,
  );
}

/** A table of contents may not be empty: a book without chapters has at least its title page. */
function contentsOf({ title, pages }: Book): readonly Omit<Page, "html">[] {
  // Only the two tables of contents use this. The package document lists title.xhtml by itself and
  // takes the pages directly, or the title page would appear twice in a book without chapters.
  return pages.length > 0 ? pages : [{ file: "title.xhtml", title }];
}

function xhtml({ language }: Book, title: string, body: string): string {
  // The XML declaration must be the very first thing in the file, so nothing may come between the
  // backtick and it, not even a line break.
  return `<?xml version="1.0" encoding="UTF-8"?>
<html xmlns="http://www.w3.org/1999/xhtml" xmlns:epub="http://www.idpf.org/2007/ops" lang="${language}" xml:lang="${language}">
<head>
<meta charset="utf-8"/>
<title>${title}</title>
<link rel="stylesheet" type="text/css" href="style.css"/>
</head>
<body>
${body}
</body>
</html>
`;
}

function ncx(book: Book): string {
  // The uid has to equal the identifier in the package document; both are read from the same
  // field. One number serves as id and playOrder, so the entries follow the pages.
  return `<?xml version="1.0" encoding="UTF-8"?>
<ncx xmlns="http://www.daisy.org/z3986/2005/ncx/" version="2005-1">
<head><meta name="dtb:uid" content="${book.identifier}"/><meta name="dtb:depth" content="1"/><meta name="dtb:totalPageCount" content="0"/><meta name="dtb:maxPageNumber" content="0"/></head>
<docTitle><text>${book.title}</text></docTitle>
<navMap>
${linesOf(contentsOf(book), ({ file, title }, n) => `<navPoint id="n${n}" playOrder="${n}"><navLabel><text>${title}</text></navLabel><content src="${file}"/></navPoint>`)}
</navMap>
</ncx>
`;
}

function packageDocument({ title, author, language, identifier, modified, pages }: Book): string {
  // The ids tie the parts together: unique-identifier names the dc:identifier, the spine's toc
  // names the ncx item, and c1, c2 and so on must be numbered alike in manifest and spine. The
  // line break after the creator is inside the condition, so an unsigned book gets no empty line.
  // Without chapters the spine holds just the title page.
  return `<?xml version="1.0" encoding="UTF-8"?>
<package xmlns="http://www.idpf.org/2007/opf" version="3.0" unique-identifier="bookid" xml:lang="${language}">
<metadata xmlns:dc="http://purl.org/dc/elements/1.1/">
<dc:identifier id="bookid">${identifier}</dc:identifier>
<dc:title>${title}</dc:title>
${author && `<dc:creator>${author}</dc:creator>\n`}<dc:language>${language}</dc:language>
<meta property="dcterms:modified">${modified}</meta>
</metadata>
<manifest>
<item id="nav" href="nav.xhtml" media-type="application/xhtml+xml" properties="nav"/>
<item id="ncx" href="toc.ncx" media-type="application/x-dtbncx+xml"/>
<item id="css" href="style.css" media-type="text/css"/>
<item id="title" href="title.xhtml" media-type="application/xhtml+xml"/>
${linesOf(pages, ({ file }, n) => `<item id="c${n}" href="${file}" media-type="application/xhtml+xml"/>`)}
</manifest>
<spine toc="ncx">
<itemref idref="title"/>
${linesOf(pages, (_page, n) => `<itemref idref="c${n}"/>`)}
</spine>
</package>
`;
}

/** Counted from 1. */
function linesOf<T>(items: readonly T[], line: (item: T, n: number) => string): string {
  // An empty list gives an empty string.
  return items.map((item, i) => line(item, i + 1)).join("\n");
}

/**
 * Readers start here to find the package document, so full-path must match the name under which
 * buildEpub stores it.
 */
const CONTAINER = `<?xml version="1.0" encoding="UTF-8"?>
<container version="1.0" xmlns="urn:oasis:names:tc:opendocument:xmlns:container">
<rootfiles><rootfile full-path="OEBPS/content.opf" media-type="application/oebps-package+xml"/></rootfiles>
</container>
`;

/**
 * titulo and autor are the classes that titlePage writes, and the nav rules take the numbers off
 * the list in navigation. Renaming a class here means renaming it where the markup is made.
 */
const CSS = `body { font-family: serif; line-height: 1.5; margin: 0 5%; }
h1 { font-size: 1.6em; text-align: center; margin: 3em 0 1.5em; page-break-before: always; }
h2 { font-size: 1.2em; text-align: center; margin: 1.5em 0; }
p { margin: 0; text-indent: 1.4em; text-align: justify; }
p.sin-sangria { text-indent: 0; }
p.epigrafe { text-indent: 0; text-align: right; margin: 0 0 1.2em 30%; font-style: italic; }
p.escena { text-indent: 0; text-align: center; margin: 1.2em 0; }
p.titulo { font-size: 2.2em; font-weight: bold; text-align: center; text-indent: 0; margin: 30% 0 0.5em; }
p.autor { font-size: 1.3em; text-align: center; text-indent: 0; }
nav ol { list-style: none; padding-left: 0; }
nav li { margin: 0.4em 0; }
`;
