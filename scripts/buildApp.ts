import { copyFileSync, mkdirSync, readFileSync, rmSync, writeFileSync } from "node:fs"
import { basename, join, resolve } from "node:path"
import { build, type InlineConfig } from "vite"
import { buildCanvasRenderer } from "./buildCanvasRenderer.ts"
import { checks, treeshake } from "./buildOptions.ts"
import { isBuiltFrom, rememberBuild, sourcesStamp } from "./freshness.mjs"
import { bundleScript, scriptText } from "./scriptText.ts"

/** The bridge scripts, one for each kind of page. */
const bridgeScripts = [
  "mainView",
  "dictation",
  "recorder",
  "smallWindow",
  "quorvelAppWebMcp",
  "browserFrame"
].map((name) => `bridge/${name}.ts`)

export const pagesBuild: InlineConfig = {
  logLevel: "warn",
  build: {
    // The text editor and the like come when somebody opens them.
    chunkSizeWarningLimit: Number.POSITIVE_INFINITY,
    rolldownOptions: { checks, treeshake, input: { main: resolve("pages/index.html") } }
  },
  worker: { rolldownOptions: { checks, treeshake } }
}

/** Programs of their own, which the main process starts: by the name of their script, beside its own. */
const helpers = {
  "audio-helper": "main/recording/sound-capture/linux-helper/start.ts",
  diagnostics: "main/work/diagnostics/worker/start.ts",
  "files-layer": "main/folders/files-layer/start.ts",
  "recording-encoder": "main/recording/unsaved-meetings/artifact-encoder/start.ts",
  "windows-metadata": "main/folders/files-layer-host/windows-metadata/start.ts"
}

/** Compiled parts that the emulated shell and the WebSockets can do without. */
const leftOut = ["@mongodb-js/zstd", "node-liblzma", "bufferutil", "utf-8-validate"]

/** Builds main process, bridge scripts and pages into dist/, unless nothing has changed. */
export async function buildApp(): Promise<void> {
  const stamp = sourcesStamp()
  if (isBuiltFrom(stamp)) return
  console.log("Building Oska …")
  await Promise.all([
    buildMainProcess("dist"),
    build(pagesBuild),
    buildSmallPages("dist"),
    buildCanvasRenderer("dist/canvas-renderer")
  ])
  rememberBuild(stamp)
}

/** Everything but the pages. The main process finds the other files of `folder` beside its own. */
export async function buildMainProcess(folder: string, entry = "main/start.ts"): Promise<void> {
  rmSync(join(folder, "main"), { recursive: true, force: true })
  await Promise.all([
    build(nodeProgram(join(folder, "main"), { [basename(entry, ".ts")]: entry })),
    buildHelpers(join(folder, "main")),
    build(messageBoxStyle(join(folder, "message-box"))),
    buildBridgeScripts(folder)
  ])
}

/**
 * The pages of small windows, which are opened with the app and have to load little. Built together with the main
 * window's page, that one would come in more pieces.
 */
export async function buildSmallPages(folder: string): Promise<void> {
  const input = ["alert", "dictation", "recorder"].map((name) => resolve(`pages/${name}.html`))
  await build({
    logLevel: "warn",
    publicDir: false,
    build: {
      outDir: resolve(folder, "small-pages"),
      chunkSizeWarningLimit: Number.POSITIVE_INFINITY,
      rolldownOptions: { checks, treeshake, input }
    }
  })
}

/** Apart from the main process, which then starts with no more files than it needs. */
export async function buildHelpers(outDir: string, others = {}): Promise<void> {
  await build(nodeProgram(outDir, { ...helpers, ...others }))
  copyFileSync("node_modules/@evan/opus/wasm/simd.wasm", join(outDir, "opus.wasm"))
}

export function nodeProgram(outDir: string, input: Readonly<Record<string, string>>): InlineConfig {
  const { version } = JSON.parse(readFileSync("package.json", "utf8")) as { version: string }
  return {
    configFile: false,
    logLevel: "warn",
    plugins: [scriptText()],
    ssr: { noExternal: true },
    define: { BUILD_VERSION: JSON.stringify(version) },
    build: {
      ssr: true,
      outDir,
      emptyOutDir: false,
      target: "node24",
      sourcemap: true,
      rolldownOptions: {
        input,
        external: leftOut,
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
