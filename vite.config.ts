import babel from "@rolldown/plugin-babel"
import tailwindcss from "@tailwindcss/vite"
import react, { reactCompilerPreset } from "@vitejs/plugin-react"
import { playwright } from "@vitest/browser-playwright"
import { availableParallelism } from "node:os"
import { defineConfig } from "vitest/config"
import { findBrowser } from "./desktop-shell/browser/findBrowser.ts"
import { compiledTexts } from "./scripts/compiledTexts.ts"
import { preloadOnce } from "./scripts/preloadOnce.ts"

/**
 * Pages side by side share one browser, where a click waits for its turn: it needs cores of its own. Journeys
 * take longer, and so they get more.
 */
const pagesAtOnce = Math.max(1, Math.floor((availableParallelism() * 3) / 8))

export default defineConfig({
  root: "pages",
  plugins: [
    react(),
    babel({ presets: [reactCompilerPreset()] }),
    tailwindcss(),
    compiledTexts(),
    preloadOnce()
  ],
  // A worker loads what it needs piece by piece, too.
  worker: { format: "es" },
  optimizeDeps: { entries: ["*.html", "../workers/*/start.ts"] },
  build: {
    outDir: "../dist/pages",
    emptyOutDir: true,
    target: "chrome140",
    // The page's policy takes fonts from files only.
    assetsInlineLimit: (file) => (file.endsWith(".woff2") ? false : undefined)
  },
  test: {
    projects: [
      "vitest.node.config.ts",
      {
        extends: true,
        root: "pages",
        // All packages are prepared before the first test: one found later reloads the page.
        optimizeDeps: {
          entries: ["**/*.tsx"],
          include: ["yaml", "pdfjs-dist/build/pdf.worker.mjs"]
        },
        test: {
          name: "pages",
          include: ["**/*.test.tsx"],
          sequence: { groupOrder: 1 },
          maxWorkers: pagesAtOnce,
          setupFiles: ["../scripts/patientWaits.ts"],
          // What a page loads late comes slowly while all the others run.
          testTimeout: 60_000,
          hookTimeout: 60_000,
          expect: { poll: { timeout: 20_000 } },
          browser: {
            enabled: true,
            headless: true,
            screenshotFailures: false,
            provider: playwright({
              launchOptions: { executablePath: findBrowser() ?? "chromium" }
            }),
            instances: [{ browser: "chromium" }]
          }
        }
      },
      {
        test: {
          name: "journeys",
          include: ["journeys/**/*.test.ts"],
          globalSetup: "journeys/driver/prepareStandIns.ts",
          // Beside the pages: both mostly wait. More apps at once lose clicks.
          sequence: { groupOrder: 1 },
          maxWorkers: 5,
          // An app starts in seconds, or in half a minute where everything else runs, too.
          testTimeout: 180_000,
          hookTimeout: 180_000,
          // What a person would wait for without a thought, on a busy machine.
          expect: { poll: { timeout: 30_000 } }
        }
      }
    ]
  }
})
