import { existsSync, readdirSync, readFileSync } from "node:fs"
import { dirname, join, relative } from "node:path"

interface ImportNode {
  readonly source: {
    readonly value?: unknown
    /** Where the source stands in backticks. */
    readonly quasis?: readonly { readonly value: { readonly cooked: string | null } }[]
  } | null
}
interface RuleContext {
  readonly filename: string
  report(problem: { node: ImportNode; message: string }): void
}

/** The rooms of each house, and the folders of each room that has a map of its own: the lowest first. */
export type Maps = Readonly<Record<string, readonly string[]>>

/**
 * The compiler guards what a top folder may import. This rule guards the rooms inside: each uses only
 * rooms that stand above it in the map of its house, and another room only through its `index.ts`. A large room
 * may have such a map in its README, too. Its folders need no doors, but keep to their order.
 */
const roomsInOrder = {
  create(context: RuleContext) {
    const check = (node: ImportNode) => {
      const source = node.source?.value ?? node.source?.quasis?.[0]?.value.cooked
      if (typeof source !== "string") return
      const message = findBorderProblem(relative(process.cwd(), context.filename), source, maps)
      if (message) context.report({ node, message })
    }
    return {
      ImportDeclaration: check,
      ImportExpression: check,
      TSImportType: check,
      ExportNamedDeclaration: check,
      ExportAllDeclaration: check
    }
  }
}

export default { meta: { name: "borders" }, rules: { "rooms-in-order": roomsInOrder } }

const HOUSES = ["pages", "main", "shared"]
/** They have no floors: each folder is an engine, or a program. */
const OPEN_HOUSES = ["engines", "stand-ins"]
const maps: Maps = readMaps()

function readMaps(): Maps {
  const houses = HOUSES.map((house) => [house, readMap(house)] as const)
  const rooms = [
    ...houses.flatMap(([house, map]) => map.map((room) => `${house}/${room}`)),
    ...OPEN_HOUSES.flatMap((house) => readdirSync(house).map((room) => `${house}/${room}`))
  ]
  const inside = rooms.map((room) => [room, readMap(room)] as const)
  return Object.fromEntries([...houses, ...inside.filter(([, map]) => map.length > 0)])
}

/** The map is all tables of the folder's README that are headed "Room". The first cell of a line names one or more. */
function readMap(folder: string): string[] {
  const readme = join(folder, "README.md")
  const text = existsSync(readme) ? readFileSync(readme, "utf8") : ""
  return Array.from(text.matchAll(/^\| Room .*\n(?:\|.*\n)+/gm), ([table]) =>
    Array.from(table.matchAll(/^\|([^|]+)/gm), ([, cell = ""]) =>
      Array.from(cell.matchAll(/`([\w./-]+)`/g), ([, room = ""]) => room)
    ).flat()
  ).flat()
}

export function findBorderProblem(file: string, source: string, maps: Maps): string | null {
  const target = resolve(file, source)
  if (target === null) return null
  const own = findRoom(file, maps)
  const used = findRoom(target, maps)
  if (used !== null && own?.name === used.name) return findInnerProblem(file, target, used, maps)
  if (used === null) return null
  return findOrderProblem(file, own, used) ?? findDoorProblem(file, target, own, used)
}

function resolve(file: string, source: string): string | null {
  if (source.startsWith("#")) return source.slice(1)
  return source.startsWith(".") ? join(dirname(file), source) : null
}

interface Room {
  /** Such as `pages/talk/steps`. */
  readonly name: string
  readonly house: string
  /** Its line in the map; -1 while it has none. Null where a house has no map. */
  readonly line: number | null
}

/** Null for files that belong to a house as a whole. */
function findRoom(path: string, maps: Maps): Room | null {
  const [house = "", floor = "", room, ...inside] = path.split("/")
  if (OPEN_HOUSES.includes(house)) {
    return room === undefined ? null : { name: `${house}/${floor}`, house, line: null }
  }
  const map = maps[house]
  if (!map || room === undefined) return null
  const isRoom = map.includes(`${floor}/${room}`) || (inside.length > 0 && !map.includes(floor))
  const name = isRoom ? `${floor}/${room}` : floor
  const isInHouse = inside.length > 0 || map.some((line) => line.split("/")[0] === floor)
  return isInHouse ? { name: `${house}/${name}`, house, line: map.indexOf(name) } : null
}

function findOrderProblem(file: string, own: Room | null, used: Room): string | null {
  if (own?.house !== used.house || mayLookUp(file)) return null
  if (own.house === "engines") {
    const isShared = /\/(?:metafile|office-files)$/.test(used.name)
    if (isShared && /\/(?:presentation|spreadsheet)$/.test(own.name)) return null
    if (used.name === "engines/numbers") return null
    return `${own.name} uses ${used.name}, but an engine uses no other than numbers: only presentation and spreadsheet use metafile and office-files`
  }
  if (own.house === "stand-ins") {
    return `${own.name} uses ${used.name}, but each stand-in is a program of its own`
  }
  const missing = [own, used].find(({ line }) => line === -1)
  if (missing) return `${missing.name} has no line in the map of ${own.house}/README.md`
  if (isPlace(own) && isPlace(used)) {
    return `${own.name} uses ${used.name}, but a place uses no other place: what both need stands on a lower floor`
  }
  if (used.line! < own.line!) return null
  return `${own.name} uses ${used.name}, which stands below it in the map of ${own.house}/README.md`
}

/** Both files stand in one room. Those beside its folders may use them all. */
function findInnerProblem(
  file: string,
  target: string,
  { name: room }: Room,
  maps: Maps
): string | null {
  const map = maps[room]
  if (!map || mayLookUp(file)) return null
  const own = findLine(relative(room, file), map)
  const used = findLine(relative(room, target), map)
  if (own === undefined && dirname(file) === room) return null
  const missing = own === undefined ? file : used === undefined ? target : null
  if (missing !== null) return `${missing} has no line in the map of ${room}/README.md`
  if (map.indexOf(used!) <= map.indexOf(own!)) return null
  return `${own} uses ${used}, which stands below it in the map of ${room}/README.md`
}

/** The longest one that holds the path. */
function findLine(path: string, map: readonly string[]): string | undefined {
  return map
    .filter((line) => path === line || path.startsWith(`${line}/`))
    .toSorted((one, other) => other.length - one.length)[0]
}

const isPlace = ({ name }: Room): boolean => name.startsWith("pages/places/")

function findDoorProblem(
  file: string,
  target: string,
  own: Room | null,
  used: Room
): string | null {
  if (used.house === "shared" || used.house === "stand-ins") return null
  if (target === `${used.name}/index.ts`) return null
  // Never part of the app, so its door does not name them.
  if (/\/(?:examples|fixtures|gallery)\//.test(target) && mayLookUp(file)) return null
  const isFile = /\.(?:json|css|svg|html)(?:\?\w+)?$/.test(target)
  if (isFile && file.startsWith(`${used.house}/`)) return null
  return `${own?.name ?? file} uses ${used.name} past its door: import its index.ts`
}

/** Tests, benches, examples and galleries are no part of the app. */
function mayLookUp(file: string): boolean {
  return /\/(?:examples|fixtures|gallery|bench)\/|\.(?:test|bench|gallery)\.tsx?$/.test(file)
}
