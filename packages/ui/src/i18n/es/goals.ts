/**
 * Texts for word goals of a scene, a folder and a day; t fills in the placeholders and groups
 * whole numbers, so 1240 reads "1.240".
 */
export const goals = {
  sceneGoal: "Objetivo de palabras",
  folderGoal: "Objetivo de esta carpeta",
  dailyGoal: "Objetivo diario",
  hint: "Sin objetivo",
  notUnderstood: "Escribe solo un número, como 500. El objetivo no ha cambiado.",
  dailyHint: "Palabras por día",
  progress: "{{words}} de {{goal}} palabras ({{percent}} %)",
  reached: "¡Objetivo cumplido! {{words}} de {{goal}} palabras",
  today: "Hoy {{words}} de {{goal}}",
  todayLabel: "Avance de hoy",
};
