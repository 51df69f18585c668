export const goals = {
  sceneGoal: "Objetivo de palabras",
  folderGoal: "Objetivo de esta carpeta",
  dailyGoal: "Objetivo diario",
  hint: "Sin objetivo",
  dailyHint: "Palabras por día",
  progress: "{{words}} de {{goal}} palabras ({{percent}} %)",
  reached: "¡Objetivo cumplido! {{words}} de {{goal}} palabras",
  today: "Hoy {{words}} de {{goal}}",
  todayLabel: "Avance de hoy",
};
