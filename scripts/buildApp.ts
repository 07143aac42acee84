import { mkdirSync, writeFileSync } from "node:fs"
import { basename } from "node:path"
import { build, type InlineConfig } from "vite"
import { isBuiltFrom, rememberBuild, sourcesStamp } from "./freshness.mjs"
import { bundleScript, scriptText } from "./scriptText.ts"

/** The bridge scripts, one for each kind of page. */
const bridgeScripts = ["bridge/mainView.ts"]

/** Builds main process, bridge scripts and pages into dist/, unless nothing has changed. */
export async function buildApp(): Promise<void> {
  const stamp = sourcesStamp()
  if (isBuiltFrom(stamp)) return
  await Promise.all([build(mainProcess()), build(pages()), buildBridgeScripts()])
  rememberBuild(stamp)
}

export function mainProcess(): InlineConfig {
  return {
    configFile: false,
    logLevel: "warn",
    plugins: [scriptText()],
    ssr: { noExternal: true },
    build: {
      ssr: "main/start.ts",
      outDir: "dist/main",
      emptyOutDir: true,
      target: "node24",
      sourcemap: true,
      rolldownOptions: { output: { entryFileNames: "[name].js" } }
    }
  }
}

function pages(): InlineConfig {
  return { logLevel: "warn" }
}

async function buildBridgeScripts(): Promise<void> {
  mkdirSync("dist/bridge", { recursive: true })
  for (const entry of bridgeScripts) {
    const { code } = await bundleScript(entry)
    writeFileSync(`dist/bridge/${basename(entry, ".ts")}.js`, code)
  }
}
