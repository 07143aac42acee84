/*
 * Follows the imports of a project from its entry file and returns each reached script with its
 * imports rewritten, or the first problem met. Each file is compiled, searched for imported names,
 * and has those names resolved to a library or to another file, which then joins the walk.
 * Compiled files are kept between calls, so a compiler has to live as long as its project for that
 * to help.
 */
import type { CanvasFile, CanvasFolder } from "#shared/records/canvas/CanvasFolder.ts"
import type { RenderProblem } from "../../messages.ts"
import { compileFile } from "./compileFile.ts"
import { findImports, type ImportedName } from "./findImports.ts"
import { PROJECT_PREFIX } from "./projectPrefix.ts"

/** Scripts by the paths of their files. They import each other as `project/PATH`. */
export type ProjectScripts = readonly (readonly [path: string, script: string])[]

type MissingImport = Extract<RenderProblem, { readonly name: string }>

interface CompiledFile {
  readonly file: CanvasFile
  readonly script: string
  readonly imports: readonly ImportedName[]
}

/** Compiles what a project's entry leads to. The next time it takes only the files that have changed. */
export class ProjectCompiler {
  readonly #libraries: ReadonlySet<string>
  /**
   * Holds scripts with their imports as written. What a name resolves to depends on which files
   * exist, and that can change while the importing file doesn't.
   */
  #compiled: ReadonlyMap<string, CompiledFile> = new Map()

  constructor(libraries: Iterable<string>) {
    this.#libraries = new Set(libraries)
  }

  compile({ files, entryPoint }: CanvasFolder): ProjectScripts | RenderProblem {
    const scripts = new Map<string, string>()
    const compiled = new Map(this.#compiled)
    // A set visits paths added during the loop, and each only once, so files that import each
    // other in a circle still come to an end.
    const paths = new Set([entryPoint])
    // It grows while it is walked.
    for (const path of paths) {
      // The entry has to be a key of `files`; later paths are, since `findFile` has looked them up
      // there.
      const file = files[path]!
      let known = compiled.get(path)
      if (!known || !isSameFile(known.file, file)) {
        try {
          // Finding imports parses the script too, so JSON that was pasted in unread can fail here
          // and is reported like any other syntax error.
          const script = compileFile(path, file)
          known = { file, script, imports: findImports(script) }
        } catch (error) {
          return describeSyntaxError(error, path)
        }
        compiled.set(path, known)
      }
      let script = ""
      let end = 0
      // Copies the script piece by piece up to each name. `start` and `end` include the quotes,
      // and `JSON.stringify` brings new ones.
      for (const { name, ...place } of known.imports) {
        const imported = this.#resolve(name, path, files)
        if (typeof imported !== "string") {
          return { ...imported, file: path, line: lineAt(known.script, place.start) }
        }
        if (imported.startsWith(PROJECT_PREFIX)) paths.add(imported.slice(PROJECT_PREFIX.length))
        script += known.script.slice(end, place.start) + JSON.stringify(imported)
        end = place.end
      }
      scripts.set(path, script + known.script.slice(end))
    }
    // Reached only when everything compiled; after a problem the earlier map stays. Files that
    // exist but are no longer imported are kept, deleted ones are dropped.
    this.#compiled = new Map([...compiled].filter(([path]) => Object.hasOwn(files, path)))
    return [...scripts]
  }

  #resolve(name: string, from: string, files: CanvasFolder["files"]): string | MissingImport {
    // `./a`, `../a` and `/a` are files. Any other name must match a library exactly, so having
    // `react` doesn't cover `react/jsx-runtime`.
    if (!/^\.{0,2}\//.test(name)) {
      return this.#libraries.has(name) ? name : { kind: "missing-package", name }
    }
    const path = findFile(name, from, files)
    return path === undefined ? { kind: "missing-file", name } : PROJECT_PREFIX + path
  }
}

/**
 * The order decides: `./a` finds `a.js` before `a.ts`, and an exact name before both.
 */
const endings = ["", ".js", ".jsx", ".ts", ".tsx", ".json", "/index.js", "/index.jsx"]
const typeScriptEndings = ["/index.ts", "/index.tsx"]

/** Names may leave out the ending of a file, and the index of a folder. */
function findFile(name: string, from: string, files: CanvasFolder["files"]): string | undefined {
  // Paths have no escapes; an address would get some.
  const folders = name.startsWith("/") ? [] : from.split("/").slice(0, -1)
  // From `src/ui/Menu.jsx`, `../data` starts with `src, ui`, drops `ui` and ends as `src/data`.
  for (const part of name.split("/")) {
    if (part === "..") {
      // A name that climbs above the project's root counts as a missing file.
      if (folders.pop() === undefined) return undefined
    } else if (part !== "" && part !== ".") folders.push(part)
  }
  const path = folders.join("/")
  // For the root itself the path is empty, and `/index.js` has to become `index.js` to match a
  // key.
  return [...endings, ...typeScriptEndings]
    .map((ending) => (path === "" ? ending.replace("/", "") : path + ending))
    .find((candidate) => Object.hasOwn(files, candidate))
}

const isSameFile = (a: CanvasFile, b: CanvasFile): boolean =>
  a.content === b.content && a.encoding === b.encoding && a.mediaType === b.mediaType

const lineAt = (text: string, offset: number): number => text.slice(0, offset).split("\n").length

/** The compiler writes the place behind its message, too. */
function describeSyntaxError(error: unknown, file: string): RenderProblem {
  // An error without a `loc` is reported with its file but no line.
  const { message, loc } = error as Error & { readonly loc?: { readonly line: number } }
  return {
    kind: "error",
    message: message.replace(/ \(\d+:\d+\)$/, ""),
    file,
    ...(loc && { line: loc.line })
  }
}
