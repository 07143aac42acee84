import { mkdirSync, mkdtempSync, rmSync } from "node:fs"
import { join, resolve } from "node:path"
import { pathToFileURL } from "node:url"
import { build, type Plugin } from "vite"
import { nodeProgram } from "../../scripts/buildApp.ts"
import { makeCertificates } from "./CloudService.ts"

/**
 * Once for all journeys of a run: cloud, agent runtime and reporter in one file each, and the cloud's certificates.
 * Each journey starts both anew, and from the sources that takes four times as much.
 */
export default async function prepareStandIns(): Promise<() => void> {
  mkdirSync("dist", { recursive: true })
  // Below the project, where both find their packages.
  const folder = mkdtempSync(resolve("dist/stand-ins-"))
  makeCertificates(join(folder, "certificates"))
  await Promise.all(
    ["cloud", "agent-runtime", "reporter"].map((name) => bundle(name, join(folder, name)))
  )
  process.env["OSKA_PREPARED_STAND_INS"] = folder
  return () => rmSync(folder, { recursive: true })
}

async function bundle(name: string, folder: string): Promise<void> {
  const program = nodeProgram(folder, { start: `stand-ins/${name}/start.ts` })
  await build({
    ...program,
    logLevel: "error",
    // It reads a file beside itself.
    ssr: { noExternal: true, external: ["@evan/opus"] },
    plugins: [keepAddresses],
    build: { ...program.build, sourcemap: false }
  })
}

/** The cloud finds pages and programs beside its own sources. */
const keepAddresses: Plugin = {
  name: "keep-addresses",
  enforce: "pre",
  transform: (code, id) =>
    id.includes("/stand-ins/") && code.includes("import.meta.url")
      ? code.replaceAll("import.meta.url", JSON.stringify(pathToFileURL(id).href))
      : null
}
