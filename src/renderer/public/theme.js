// Runs before anything is painted: no start flashes in the colours of another theme.
const theme = localStorage.getItem("marlevo.theme");
if (theme !== "paper") document.documentElement.dataset.theme = theme === "porcelain" ? theme : "dark";
