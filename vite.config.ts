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
 * Page tests and journeys run side by side, so many of both together: they mostly wait, but a click that comes late
 * is lost.
 */
const browsersAtOnce = Math.max(1, Math.floor((availableParallelism() * 3) / 4))

export default defineConfig({
  root: "pages",
  plugins: [
    react(),
    // Of Babel 8's syntax trees the compiler leaves out each component that gives a default value.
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
          maxWorkers: browsersAtOnce,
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
          sequence: { groupOrder: 1 },
          maxWorkers: browsersAtOnce,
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
