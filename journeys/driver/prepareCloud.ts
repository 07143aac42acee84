import { mkdtempSync, rmSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { pathToFileURL } from "node:url"
import { build, type Plugin } from "vite"
import { nodeProgram } from "../../scripts/buildApp.ts"
import { makeCertificates } from "./CloudService.ts"

/**
 * Once for all journeys of a run: the cloud in one file, and its certificates. Each journey starts a
 * cloud of its own, and from the sources that takes four times as much.
 */
export default async function prepareCloud(): Promise<() => void> {
  const folder = mkdtempSync(join(tmpdir(), "prepared-cloud-"))
  makeCertificates(join(folder, "certificates"))
  const program = nodeProgram(folder, { start: "stand-ins/cloud/start.ts" })
  await build({
    ...program,
    logLevel: "error",
    plugins: [keepAddresses],
    build: { ...program.build, sourcemap: false }
  })
  process.env["OSKA_PREPARED_CLOUD"] = folder
  return () => rmSync(folder, { recursive: true })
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
