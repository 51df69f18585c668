/**
 * Names of the looks that the interface can take: paper, porcelain and dark.
 */
export const theme = {
  label: "Aspecto",
  paper: "Papel",
  porcelain: "Porcelana",
  dark: "Oscuro",
};
