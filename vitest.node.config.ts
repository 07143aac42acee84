import { defineConfig } from "vitest/config"
import { scriptText } from "./scripts/scriptText.ts"

/** What only computes: a process for each file would take longer than its tests. */
const computing = ["engines", "pages", "shared"]

export default defineConfig({
  plugins: [scriptText()],
  define: { BUILD_VERSION: JSON.stringify("1.0.0") },
  test: {
    name: "node",
    setupFiles: ["scripts/patientWaits.ts"],
    // Some start browsers and message buses, slowly while all the others run.
    testTimeout: 120_000,
    hookTimeout: 120_000,
    expect: { poll: { timeout: 20_000 } },
    projects: [
      {
        test: {
          name: "a process each",
          include: ["**/*.test.ts"],
          exclude: [...computing, "journeys", "node_modules", "dist"]
        }
      },
      {
        test: {
          name: "several in a process",
          include: computing.map((folder) => `${folder}/**/*.test.ts`),
          isolate: false,
          setupFiles: ["scripts/fixtures/freshProcess.ts"],
          // It starts only once, so each file needs one of its own.
          server: { deps: { inline: ["@resvg/resvg-wasm"] } }
        }
      }
    ]
  }
})
