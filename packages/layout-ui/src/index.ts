export * from "./flow/loadFlowFonts";
export * from "./flow/measureFlow";
export * from "./pages/PageSheet";
