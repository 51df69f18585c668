/*
 * Holds the refusals of the model and the store, each a class with its own `name`, so a catcher
 * can tell them apart. A constructor takes the facts of the case and builds a finished Spanish
 * sentence, which can be shown as it is. Some also keep those facts as fields, for code that must
 * act on them and not merely show them. Nothing is checked here: whoever throws has already
 * decided that the thing must be refused.
 */
import type { LockRecord } from "../store/lockRecord";

/** What the model and the store throw when they refuse something; the message is meant for the author. */
export abstract class DomainError extends Error {}

export class NotFoundError extends DomainError {
  /**
   * `readWritten` recognises this error by its `name` and takes it for a scene that was never
   * written in. Under another name, one such scene would end a whole preview with an error.
   */
  override readonly name = "NotFoundError";
  constructor(
    readonly entity: string,
    readonly id: string,
  ) {
    super(`No se encontró ${entity} «${id}».`);
  }
}

/**
 * Both revisions are plain numbers, so swapping them still compiles. The expected one comes first:
 * ("a", 7, 8) reads «se esperaba la revisión 7 y hay 8».
 */
export class RevisionConflictError extends DomainError {
  override readonly name = "RevisionConflictError";
  constructor(
    readonly id: string,
    readonly expectedRev: number,
    readonly actualRev: number,
  ) {
    super(`Conflicto en «${id}»: se esperaba la revisión ${expectedRev} y hay ${actualRev}.`);
  }
}

/**
 * The message shows only the device's name; the whole lock record stays in `owner` for the
 * catcher.
 */
export class ProjectLockedError extends DomainError {
  override readonly name = "ProjectLockedError";
  constructor(readonly owner: LockRecord) {
    super(`El proyecto ya está abierto en «${owner.deviceName}».`);
  }
}

/**
 * The reason is put behind a fixed beginning, so it should read as the rest of a sentence.
 */
export class InvalidProjectError extends DomainError {
  override readonly name = "InvalidProjectError";
  constructor(reason: string) {
    super(`Proyecto no válido: ${reason}`);
  }
}

/** The book is as it was, and comes back with its disk. */
export class ProjectAwayError extends DomainError {
  override readonly name = "ProjectAwayError";
  constructor() {
    super("la carpeta del proyecto ya no está en su sitio; quizá su disco no está conectado");
  }
}

/** A folder says that it is a book of the author's cloud, and nothing on this computer confirms it. */
export class UnknownBookError extends DomainError {
  override readonly name = "UnknownBookError";
  constructor() {
    super("Este libro ya está en tu nube, y esta carpeta puede ser una copia de él.");
  }
}

/** A book synced in a folder that is no longer there, and may hold more than the cloud. */
export class LostFolderError extends DomainError {
  override readonly name = "LostFolderError";
  constructor(folder: string) {
    super(
      `Este libro estaba en «${folder}», y ahí ya no está. Si está en otro disco, conectalo; si moviste su carpeta, abrila con «Abrir proyecto…». Tiene lo último que escribiste.`,
    );
  }
}

/**
 * Without a constructor of its own it takes the message as given, so the thrower writes the whole
 * sentence.
 */
export class BinderRuleError extends DomainError {
  override readonly name = "BinderRuleError";
}

export class LoreRuleError extends DomainError {
  override readonly name = "LoreRuleError";
}

/**
 * Covers typefaces as well as images, despite its name. The formats are spelled out in the text
 * and must be kept in step by hand with what is accepted.
 */
export class UnsupportedImageError extends DomainError {
  override readonly name = "UnsupportedImageError";
  constructor(fileName: string) {
    super(
      `«${fileName}» no es un archivo que se pueda usar (imágenes PNG, JPG, WebP, GIF o SVG; tipografías TTF, OTF, WOFF o WOFF2).`,
    );
  }
}

export class DamagedImageError extends DomainError {
  override readonly name = "DamagedImageError";
  constructor(fileName: string) {
    super(`La imagen «${fileName}» está dañada o incompleta, y no se puede mostrar. Busca otra copia.`);
  }
}

export class UnsafeSvgError extends DomainError {
  override readonly name = "UnsafeSvgError";
  constructor(fileName: string) {
    super(
      `«${fileName}» es un SVG con código o con enlaces a cosas de afuera (scripts, eventos, páginas incrustadas o direcciones de internet); por seguridad no se puede traer. Exportalo de nuevo como SVG simple, o como PNG.`,
    );
  }
}

export class UnfoldingImageError extends DomainError {
  override readonly name = "UnfoldingImageError";
  constructor(fileName: string) {
    super(
      `«${fileName}» llenaría la memoria al mostrarla, aunque su archivo sea pequeño. Expórtala de nuevo con menos píxeles.`,
    );
  }
}

export class ImageTooLargeError extends DomainError {
  override readonly name = "ImageTooLargeError";
  constructor(fileName: string, sizeBytes: number) {
    // Rounded to whole units of 1,048,576 bytes: 26,214,400 bytes read as 25 MB. The maximum is
    // fixed text, and no limit is applied here.
    super(`«${fileName}» pesa ${Math.round(sizeBytes / 1_048_576)} MB; el máximo es 20 MB.`);
  }
}
