/*
 * Measures how long a changed React project takes to be shown, and sets that against a project of
 * one file. Both kinds go through change, which keeps one open renderer for each and times a new
 * version in it. All of them share one start of RendererPages.
 */
import { timed, type Bench } from "../../../scripts/measure.ts"
import { RendererPages, type OpenRenderer, type Shown } from "./fixtures/RendererPages.ts"

const starting = RendererPages.start()

/**
 * With index.js and theme.js these 28 make 30 files. The repeated text gives each of them some
 * bulk.
 */
const modules = Array.from({ length: 28 }, (_, index) => [
  `parts/part${index}.jsx`,
  `export const Part = ({ name }) => <p className="p-2">{name} ${index}</p>\n` +
    `export const notes = ${JSON.stringify("Milk, rennet, salt and time. ".repeat(60))}\n`
])
const imports = modules.map(([path], index) => `import { Part as Part${index} } from "./${path}"`)
const uses = modules.map((_, index) => `<Part${index} name="Wheel" />`)

/**
 * Counted up for both projects, so that consecutive versions differ. The colour runs from 0 to
 * 254: at 255 the remainder is 0 again.
 */
let changes = 0

/** Thirty files, of which one is another one each time. */
const project = (): Shown => ({
  type: "react",
  content: "",
  folder: folderOf({
    "index.js": `${imports.join("\n")}
import { colour } from "./theme.js"
export default () => <main style={{ color: colour }}>${uses.join("")}</main>`,
    "theme.js": `export const colour = "rgb(0, 0, ${++changes % 255})"`,
    ...Object.fromEntries(modules)
  })
})

const emptyProject = (): Shown => ({
  type: "react",
  content: "",
  folder: folderOf({ "index.js": `export default () => <p>${++changes}</p>` })
})

const folderOf = (files: Readonly<Record<string, string>>) => ({
  kind: "react",
  entryPoint: "index.js",
  files: Object.fromEntries(Object.entries(files).map(([path, content]) => [path, { content }]))
})

/**
 * Keyed by the function that makes the project. It holds promises, so a second call made during
 * opening shares the same page.
 */
const frames = new Map<() => Shown, Promise<OpenRenderer>>()

async function change(next: () => Shown): Promise<number> {
  const opening = frames.get(next) ?? starting.then((pages) => pages.open())
  frames.set(next, opening)
  // Awaited before the clock starts, so opening the page does not count.
  const { show } = await opening
  return timed(() => show(next()))
}

export default [
  {
    name: "from a change in a React project of 30 files to its picture, against an empty project",
    measure: () => change(project),
    limit: { times: 1.3, of: () => change(emptyProject) }
  }
] satisfies Bench[]
