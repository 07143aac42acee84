import { createRequire } from "node:module"
import { resolve } from "node:path"
import { build, type InlineConfig, type Plugin } from "vite"
import { checks, treeshake } from "./buildOptions.ts"
import { scriptText } from "./scriptText.ts"

/** What React projects of the assistant may import. */
const libraries = [
  "@tailwindcss/browser",
  "lucide-react",
  "react",
  "react-dom",
  "react-dom/client",
  "react/jsx-runtime",
  "recharts"
]

const source = resolve("pages/documents/canvas-preview/renderer")
const prefix = "canvas-library:"
/** Libraries say that they are not for servers, which is nothing to a page. */
const libraryChecks = { ...checks, moduleLevelDirective: false }

/**
 * The page that shows documents of the assistant, with the libraries that they use. The app serves the
 * folder on hosts that have nothing else.
 */
export async function buildCanvasRenderer(outDir: string): Promise<void> {
  const shared: InlineConfig = { configFile: false, logLevel: "warn", publicDir: false }
  const built = await build({
    ...shared,
    plugins: [libraryModules()],
    define: { "process.env.NODE_ENV": JSON.stringify("production") },
    build: {
      outDir: resolve(outDir),
      emptyOutDir: true,
      target: "chrome140",
      chunkSizeWarningLimit: Number.POSITIVE_INFINITY,
      rolldownOptions: {
        checks: libraryChecks,
        input: Object.fromEntries(libraries.map((name) => [toFileName(name), prefix + name])),
        preserveEntrySignatures: "strict",
        output: { entryFileNames: "assets/[name]-[hash].js" }
      }
    }
  })
  const outputs = [built].flat().flatMap((result) => ("output" in result ? result.output : []))
  const addresses = libraries.map((name) => {
    const file = outputs.find(
      (output) => output.type === "chunk" && output.name === toFileName(name)
    )
    if (!file) throw new Error(`${name} gave no module`)
    return [name, `/${file.fileName}`]
  })
  await build({
    ...shared,
    root: source,
    plugins: [scriptText()],
    define: { CANVAS_LIBRARIES: JSON.stringify(Object.fromEntries(addresses)) },
    build: {
      outDir: resolve(outDir),
      emptyOutDir: false,
      target: "chrome140",
      rolldownOptions: { checks: libraryChecks, treeshake }
    }
  })
}

const toFileName = (name: string): string => name.replaceAll(/\W+/g, "-").replace(/^-/, "")

/** Each library as a module of its own. Older ones name their exports only while they run. */
function libraryModules(): Plugin {
  const require = createRequire(import.meta.url)
  return {
    name: "canvas-libraries",
    resolveId: (id) => (id.startsWith(prefix) ? `\0${id}` : null),
    load(id) {
      if (!id.startsWith(`\0${prefix}`)) return null
      const name = id.slice(prefix.length + 1)
      if (name.startsWith("@tailwindcss")) return `import ${JSON.stringify(name)}`
      if (!name.startsWith("react")) return `export * from ${JSON.stringify(name)}`
      const names = Object.keys(require(name) as object).filter((key) => key !== "default")
      return `import library from ${JSON.stringify(name)}
export default library
export const { ${names.join(", ")} } = library`
    }
  }
}
