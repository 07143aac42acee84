import { build, type Rolldown } from "vite"
import type { Plugin } from "vitest/config"

const query = "?script"

/**
 * `import text from "./file.ts?script"` gives the file, bundled with all it imports, as the text of
 * one classic script: what has to be put into a page before the page's own scripts.
 */
export function scriptText(): Plugin {
  return {
    name: "script-text",
    enforce: "pre",
    async resolveId(source, importer) {
      if (!source.endsWith(query)) return null
      const file = await this.resolve(source.slice(0, -query.length), importer)
      return file && `${file.id}${query}`
    },
    async load(id) {
      if (!id.endsWith(query)) return null
      const { code, moduleIds } = await bundleScript(id.slice(0, -query.length))
      for (const file of moduleIds) this.addWatchFile(file)
      return `export default ${JSON.stringify(code)}`
    },
    configureVitest({ defineCacheKeyGenerator }) {
      // Its cache sees changes of the file itself, not of what went into the bundle.
      defineCacheKeyGenerator(({ id }) => (id.endsWith(query) ? false : null))
    }
  }
}

export async function bundleScript(entry: string): Promise<Rolldown.OutputChunk> {
  const outputs = await build({
    configFile: false,
    logLevel: "warn",
    build: {
      write: false,
      target: "es2023",
      rolldownOptions: { checks: { bundlerTimings: false, moduleLevelDirective: false } },
      lib: { entry, formats: ["iife"], name: "script", fileName: "script" }
    }
  })
  const [first] = [outputs].flat()
  if (!first || !("output" in first)) throw new Error(`${entry} gave no script`)
  return first.output[0]
}
