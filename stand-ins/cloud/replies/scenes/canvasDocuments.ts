/*
 * Holds the sample documents that the canvas scene writes, all about one dairy. Each entry of
 * `documents` is a function that builds its document when called, which lets it use constants that
 * are declared further down. Plain text types carry their substance in `content`; the workbook and
 * the deck are built as bytes and travel base64-encoded in a folder made by `packFile`, with
 * `content` left empty. The same wheel counts appear in several documents, some computed from
 * `prices` and some written out by hand.
 */
import {
  PRESENTATION_CANVAS_ENTRY_POINT,
  PRESENTATION_PPTX_MEDIA_TYPE,
  REACT_CANVAS_ENTRY_FILE_PATH,
  SPREADSHEET_WORKBOOK_MEDIA_TYPE
} from "#shared/records/canvas/canvasFileNames.ts"
import type { CanvasFolder } from "#shared/records/canvas/CanvasFolder.ts"
import type { WrittenDocument } from "../../answers/AnswerWriter.ts"
import type { Diagram } from "../../canvases/diagramShapes.ts"
import { writeDeck } from "../../canvases/writeDeck.ts"
import { writeWorkbook } from "../../canvases/writeWorkbook.ts"

/**
 * The first row is the header. The table and the workbook are built from these rows, but the
 * report and the deck repeat the figures as text: 412 + 268 + 530 gives their 1,210 wheels. A
 * changed count has to be changed there too.
 */
const prices = [
  ["Cheese", "Wheels", "Per kilo"],
  ["Fjellost", 412, 24],
  ["Bluecap", 268, 28.5],
  ["Low Tide", 530, 31]
] as const

/** One document of each type, by what people call it. */
export const documents = {
  report: () => ({
    id: "report",
    type: "text/markdown",
    title: "The year at the dairy",
    content: report
  }),
  // Cells are joined without quoting, so none may contain a comma. The second line comes out as
  // `Fjellost,412,24`.
  table: () => ({
    id: "prices",
    type: "table",
    title: "Cheeses and their prices",
    content: `${prices.map((row) => row.join(",")).join("\n")}\n`
  }),
  diagram: () => ({
    id: "way-of-milk",
    type: "mermaid",
    title: "The way of the milk",
    content: diagram
  }),
  picture: () => ({ id: "sign", type: "image/svg+xml", title: "Sign for the shop", content: sign }),
  page: () => ({ id: "counter", type: "text/html", title: "Wheels in the cellar", content: page }),
  code: () => ({
    id: "ripening",
    type: "code",
    language: "python",
    title: "Days of ripening",
    content: `from datetime import date, timedelta

DAYS = {"Fjellost": 90, "Bluecap": 60, "Low Tide": 21}


def ready_on(cheese: str, made: date) -> date:
    """The first day on which a wheel may leave the cellar."""
    return made + timedelta(days=DAYS[cheese])
`
  }),
  // `content` repeats the entry file, which is also in the folder under the same path. Each source
  // text is wrapped as `{ content }`, without an encoding, unlike the files from `packFile`.
  project: () => ({
    id: "sales",
    type: "react",
    title: "Cheese by month",
    content: projectFiles[REACT_CANVAS_ENTRY_FILE_PATH],
    folder: {
      kind: "react",
      entryPoint: REACT_CANVAS_ENTRY_FILE_PATH,
      files: Object.fromEntries(
        Object.entries(projectFiles).map(([path, content]) => [path, { content }])
      )
    }
  }),
  workbook: () => ({
    id: "stock",
    type: "spreadsheet",
    title: "Stock",
    content: "",
    folder: packFile("spreadsheet", "stock.xlsx", SPREADSHEET_WORKBOOK_MEDIA_TYPE, stock())
  }),
  deck: () => {
    // Built once and used twice below, so that the stated size and the packed bytes belong to the
    // same file. `canvases.ts` gives a slide count of 3 for this deck, which has to follow the
    // number of slides here.
    const deck = writeDeck([
      { title: "Tidewater Dairy", content: ["Three cheeses, one harbour"] },
      {
        title: "What we made",
        content: ["1,210 wheels", "Low Tide leads with 530"],
        isPlayed: true
      },
      { title: "From milk to cheese", content: making }
    ])
    return {
      id: "pitch",
      type: "presentation",
      title: "Tidewater Dairy",
      content: "",
      // Decks are kept in the file store, and fetched by whoever shows them.
      files: { type: "zidova", size: deck.length },
      folder: packFile(
        "presentation",
        PRESENTATION_CANVAS_ENTRY_POINT,
        PRESENTATION_PPTX_MEDIA_TYPE,
        deck
      )
    }
  }
} satisfies Readonly<Record<string, () => WrittenDocument>>

/**
 * `satisfies` checks the entries without widening their keys, so this is the union of the exact
 * names. A new document therefore also needs its pattern in `words` of `canvases.ts`, or that no
 * longer compiles.
 */
export type DocumentName = keyof typeof documents

/**
 * The header takes row 1 and the cheeses rows 2 to 4, hence `B2:B4`, which adds up to 1,210.
 * Another cheese in `prices` would need a longer range.
 */
const stock = (): Uint8Array =>
  writeWorkbook("Stock", [...prices, ["All", "=SUM(B2:B4)"]], {
    title: "Wheels by cheese",
    column: 1
  })

/**
 * Makes a folder of one file whose path is also the entry point, which is where `fillCell` in
 * `canvases.ts` looks for the workbook. `sizeBytes` counts the raw bytes, not the longer base64
 * text: 3 bytes become 4 characters but still count as 3.
 */
const packFile = (
  kind: string,
  path: string,
  mediaType: string,
  bytes: Uint8Array
): CanvasFolder => ({
  kind,
  entryPoint: path,
  files: {
    [path]: {
      content: Buffer.from(bytes).toString("base64"),
      encoding: "base64",
      mediaType,
      sizeBytes: bytes.length
    }
  }
})

/**
 * Arrows name boxes by their keys, not by their texts, so a renamed key has to be renamed in
 * `arrows` as well. Butter shares its first coordinate with the tank that it branches from.
 */
const making: Diagram = {
  id: "making",
  boxes: {
    farm: { text: "Farm", at: [0, 0] },
    tank: { text: "Milk tank", at: [1, 0] },
    vat: { text: "Vat", at: [2, 0] },
    cellar: { text: "Cellar", at: [3, 0] },
    butter: { text: "Butter", at: [1, 1] }
  },
  arrows: [
    { from: "farm", to: "tank" },
    { from: "tank", to: "vat", label: "milk" },
    { from: "vat", to: "cellar" },
    { from: "tank", to: "butter", label: "cream" }
  ]
}

/**
 * Has to stand above `report`, which inserts it as soon as the module loads. The line break at its
 * end puts the closing fence there on a line of its own.
 */
const diagram = `flowchart LR
  farm[Farm] --> tank[Milk tank]
  tank --> vat{Warm enough?}
  vat -- yes --> press[Press]
  vat -- no --> tank
  press --> cellar[(Cellar)]
`

/**
 * `sayMuch` in `canvases.ts` cuts this text at the heading "## How the milk goes" and repeats what
 * comes before. If the heading were reworded, the cut would find nothing and the diagram would be
 * repeated too.
 */
const report = `# The year at the dairy

We made **1,210 wheels** of three cheeses. The summer was dry, and the milk was fat.

## What sold

| Cheese | Wheels | Per kilo |
| --- | ---: | ---: |
| Fjellost | 412 | €24.00 |
| Bluecap | 268 | €28.50 |
| Low Tide | 530 | €31.00 |

Low Tide sold out in September. Next year we start two weeks earlier.

## How the milk goes

\`\`\`mermaid
${diagram}\`\`\`

## Next year

1. A second press, so that no milk waits over night
2. New shelves in the north cellar
3. A stall at the harbour market, every Saturday
`

const sign = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 320 160" role="img" aria-label="Tidewater Dairy">
  <rect width="320" height="160" rx="16" fill="#1d4d5f"/>
  <path d="M40 96 L150 52 L150 112 L40 112 Z" fill="#f4cf6b"/>
  <circle cx="82" cy="98" r="6" fill="#d9a93a"/>
  <circle cx="122" cy="84" r="8" fill="#d9a93a"/>
  <text x="172" y="78" font-family="sans-serif" font-size="24" fill="#fff">Tidewater</text>
  <text x="172" y="106" font-family="sans-serif" font-size="24" fill="#fff">Dairy</text>
</svg>
`

/**
 * The button reads the count back from the page as text, so `Number` is needed: 12 becomes 13,
 * where plain `+` would give "121".
 */
const page = `<!doctype html>
<html lang="en">
  <meta charset="utf-8">
  <title>Wheels in the cellar</title>
  <style>
    body { font: 16px system-ui; display: grid; place-items: center; min-height: 90vh }
    output { font-size: 64px; display: block; text-align: center }
  </style>
  <main>
    <output id="wheels">12</output>
    <button id="add">One more wheel</button>
  </main>
  <script>
    const wheels = document.getElementById("wheels")
    document.getElementById("add").onclick = () => { wheels.textContent = Number(wheels.textContent) + 1 }
  </script>
</html>
`

/**
 * Keys are paths in the project, and the relative imports inside the sources rely on them:
 * `components/Chart.jsx` reaches `theme.js` through `../`. The names in `cheeses` must equal the
 * keys of each month, since the chart takes the chosen name as its `dataKey`.
 */
const projectFiles = {
  [REACT_CANVAS_ENTRY_FILE_PATH]: `import { createRoot } from "react-dom/client"
import { App } from "./App.jsx"

createRoot(document.getElementById("root")).render(<App />)
`,
  "App.jsx": `import { useState } from "react"
import { Chart } from "./components/Chart.jsx"
import { cheeses, months } from "./data.js"

export function App() {
  const [cheese, setCheese] = useState(cheeses[0])
  return (
    <main className="mx-auto max-w-2xl p-6">
      <h1 className="text-2xl font-semibold">Cheese by month</h1>
      <p className="my-4 flex gap-2">
        {cheeses.map((name) => (
          <button
            key={name}
            aria-pressed={name === cheese}
            className="rounded border px-3 py-1 aria-pressed:bg-slate-200"
            onClick={() => setCheese(name)}
          >
            {name}
          </button>
        ))}
      </p>
      <Chart data={months} cheese={cheese} />
    </main>
  )
}
`,
  "components/Chart.jsx": `import { Bar, BarChart, ResponsiveContainer, XAxis, YAxis } from "recharts"
import { colours } from "../theme.js"

export const Chart = ({ data, cheese }) => (
  <ResponsiveContainer width="100%" height={280}>
    <BarChart data={data}>
      <XAxis dataKey="month" />
      <YAxis />
      <Bar dataKey={cheese} fill={colours.bar} isAnimationActive={false} />
    </BarChart>
  </ResponsiveContainer>
)
`,
  "data.js": `export const cheeses = ["Fjellost", "Bluecap", "Low Tide"]

export const months = [
  { month: "June", Fjellost: 31, Bluecap: 24, "Low Tide": 52 },
  { month: "July", Fjellost: 38, Bluecap: 22, "Low Tide": 71 },
  { month: "August", Fjellost: 42, Bluecap: 27, "Low Tide": 88 },
  { month: "September", Fjellost: 45, Bluecap: 30, "Low Tide": 64 }
]
`,
  "theme.js": `export const colours = { bar: "#2a7f9e" }
`
}
