import react from "@vitejs/plugin-react";
import { playwright } from "@vitest/browser-playwright";
import { defineConfig } from "vitest/config";
import { findBrowser } from "./scripts/setup.mjs";

/** What happens on screen may take a while on a busy computer. A check that passes costs no more for it. */
const PATIENT = { poll: { timeout: 30_000 } };

/**
 * Two kinds of tests beside their files: *.test.ts runs in Node in milliseconds;
 * *.page.test.tsx runs in the real engine, for whatever needs layout, fonts, selections or key presses.
 * The stories in e2e run against the built application.
 */
export default defineConfig({
  test: {
    projects: [
      {
        test: {
          name: "unit",
          testTimeout: 120_000, // the longest takes seconds, and many more on a busy computer
          hookTimeout: 120_000,
          include: ["{packages/*/src,src,scripts}/**/*.test.{ts,tsx}"],
          exclude: ["**/*.page.test.*", "**/node_modules/**"],
        },
      },
      {
        plugins: [react()],
        optimizeDeps: {
          include: [
            "@tanstack/react-virtual",
            "@tiptap/pm/gapcursor",
            "@tiptap/pm/history",
            "@tiptap/pm/transform",
            "react/jsx-dev-runtime",
            "react-dom/client",
            "zustand/react/shallow",
            "zustand/vanilla",
          ],
        },
        test: {
          name: "page",
          testTimeout: 120_000,
          expect: PATIENT,
          maxWorkers: 4,
          include: ["{packages/*/src,src/bridge}/**/*.page.test.{ts,tsx}"],
          browser: {
            enabled: true,
            headless: true,
            screenshotFailures: false,
            connectTimeout: 300_000, // a busy computer needs more than a minute to open them all
            viewport: { width: 1440, height: 900 },
            // Without a limit a press that finds nothing would hold up all tests behind it, in the window that it left them.
            provider: playwright({ launchOptions: { executablePath: findBrowser() }, actionTimeout: 60_000 }),
            instances: [{ browser: "chromium" }],
          },
        },
      },
      {
        test: {
          name: "e2e",
          include: ["e2e/**/*.test.ts"],
          globalSetup: "e2e/buildFirst.mjs",
          testTimeout: 120_000,
          expect: PATIENT,
          maxWorkers: 4,
        },
      },
    ],
  },
});
