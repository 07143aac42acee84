import { mkdirSync, readFileSync, writeFileSync } from "node:fs"
import { basename, join } from "node:path"
import { build, type InlineConfig } from "vite"
import { isBuiltFrom, rememberBuild, sourcesStamp } from "./freshness.mjs"
import { bundleScript, scriptText } from "./scriptText.ts"

/**
 * Our modules do nothing when they are loaded. So whoever imports from a room's door takes only what
 * it uses, and the start loads little.
 */
const treeshake = {
  moduleSideEffects: [
    { test: /\/(?:desktop-shell|engines|main|pages|shared)\/[^?]*\.tsx?$/, sideEffects: false }
  ]
}

/** How long a plugin takes is nothing for whoever starts the app. */
const checks = { pluginTimings: false }

/** The bridge scripts, one for each kind of page. */
const bridgeScripts = ["bridge/mainView.ts", "bridge/quorvelAppWebMcp.ts"]

export const pagesBuild: InlineConfig = {
  logLevel: "warn",
  build: { rolldownOptions: { checks, treeshake } }
}

/** Builds main process, bridge scripts and pages into dist/, unless nothing has changed. */
export async function buildApp(): Promise<void> {
  const stamp = sourcesStamp()
  if (isBuiltFrom(stamp)) return
  console.log("Building Oska …")
  await Promise.all([buildMainProcess("dist"), build(pagesBuild)])
  rememberBuild(stamp)
}

/** Everything but the pages. The main process finds the other files of `folder` beside its own. */
export async function buildMainProcess(folder: string, entry = "main/start.ts"): Promise<void> {
  await Promise.all([
    build(mainProcess(join(folder, "main"), entry)),
    build(messageBoxStyle(join(folder, "message-box"))),
    buildBridgeScripts(folder)
  ])
}

function mainProcess(outDir: string, entry: string): InlineConfig {
  const { version } = JSON.parse(readFileSync("package.json", "utf8")) as { version: string }
  return {
    configFile: false,
    logLevel: "warn",
    plugins: [scriptText()],
    ssr: { noExternal: true },
    define: { BUILD_VERSION: JSON.stringify(version) },
    build: {
      ssr: entry,
      outDir,
      emptyOutDir: true,
      target: "node24",
      sourcemap: true,
      rolldownOptions: {
        checks,
        output: { entryFileNames: "[name].js", chunkFileNames: "[name]-[hash].js" },
        treeshake
      }
    }
  }
}

/** One file with the fonts in it: message boxes have no server to ask. */
function messageBoxStyle(outDir: string): InlineConfig {
  return {
    configFile: false,
    logLevel: "warn",
    publicDir: false,
    build: {
      outDir,
      emptyOutDir: true,
      assetsInlineLimit: Number.POSITIVE_INFINITY,
      rolldownOptions: {
        checks,
        input: "pages/shell/frame/messageBox.css",
        output: { assetFileNames: "style[extname]" }
      }
    }
  }
}

async function buildBridgeScripts(folder: string): Promise<void> {
  mkdirSync(join(folder, "bridge"), { recursive: true })
  for (const entry of bridgeScripts) {
    const { code } = await bundleScript(entry)
    writeFileSync(join(folder, "bridge", `${basename(entry, ".ts")}.js`), code)
  }
}
