/** Stands in the properties of a Word copy, and tells the import that a file comes back. */
export const READING_COPY = "Copia de lectura exportada desde Tindra Dideviv";
