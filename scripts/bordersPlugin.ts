import { dirname, join, relative } from "node:path"

interface ImportNode {
  readonly source: { readonly value: unknown } | null
}
interface RuleContext {
  readonly filename: string
  report(problem: { node: ImportNode; message: string }): void
}

/** Folders whose direct subfolders each open one door, their `index.ts`. */
const housesWithDoors = new Set(["engines", "main", "pages"])

/**
 * The compiler guards what a top folder may import. This rule guards the rooms inside: another
 * feature, subsystem or engine is used through its `index.ts` only.
 */
const oneDoor = {
  create(context: RuleContext) {
    const check = (node: ImportNode) => {
      const source = node.source?.value
      if (typeof source !== "string") return
      const message = borderProblem(relative(process.cwd(), context.filename), source)
      if (message) context.report({ node, message })
    }
    return {
      ImportDeclaration: check,
      ImportExpression: check,
      ExportNamedDeclaration: check,
      ExportAllDeclaration: check
    }
  }
}

export default { meta: { name: "borders" }, rules: { "one-door": oneDoor } }

export function borderProblem(file: string, source: string): string | null {
  const target = source.startsWith("#")
    ? source.slice(1)
    : source.startsWith(".")
      ? join(dirname(file), source)
      : null
  if (target === null) return null
  const [house, room, ...inside] = target.split("/")
  if (!house || !room || !housesWithDoors.has(house) || inside.length === 0) return null
  const [ownHouse, ownRoom] = file.split("/")
  if (ownHouse === house && ownRoom === room) return null
  if (house === "engines" && ownHouse === "engines" && !canUseMetafile(ownRoom, room)) {
    return "An engine uses no other engine; only presentation and spreadsheet use metafile"
  }
  if (inside.length === 1 && inside[0] === "index.ts") return null
  // Never part of the app, so its door does not name them.
  if (/\/(?:examples|fixtures)\/|^pages\/design-system\/gallery\//.test(target) && isForTests(file))
    return null
  if (/\.(json|css|svg|html)(\?\w+)?$/.test(target) && ownHouse === house) return null
  return `Use ${house}/${room} through its index.ts`
}

function isForTests(file: string): boolean {
  return /\/(?:examples|fixtures)\/|\.(?:test|gallery)\.tsx?$/.test(file)
}

function canUseMetafile(engine: string | undefined, used: string): boolean {
  return used === "metafile" && (engine === "presentation" || engine === "spreadsheet")
}
