/** A renamed scene or folder may be called longer than a book can be. */
export const MAX_BOOK_TITLE = 200;
