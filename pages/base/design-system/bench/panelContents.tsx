/*
 * Times how long large panel contents take to appear: coloured terminal output, a table and a file
 * tree. Each kit component has a counterpart that does less, namely the bare parser, a handwritten
 * table and the tree library without React. The sample data is built once at load, outside the
 * timings. All drawings use the one root element, so each run empties it before it returns.
 */
import { FileTree } from "@pierre/trees"
import Anser from "anser"
import type { ReactNode } from "react"
import { flushSync } from "react-dom"
import { createRoot } from "react-dom/client"
import { SivoAnsiText } from "../ansi-text/SivoAnsiText.tsx"
import type { FileTreeEntry } from "../file-tree/FileTreeEntry.ts"
import { SivoFileTree } from "../file-tree/SivoFileTree.tsx"
import {
  SivoTableBody,
  SivoTableCell,
  SivoTableHead,
  SivoTableHeader,
  SivoTableRow
} from "../table/SivoTable.tsx"
import "../styles.css"

const container = document.getElementById("root")!

/** The milliseconds that React takes for drawings one after the other. */
function timeDrawings(drawings: readonly ReactNode[]): number {
  const root = createRoot(container)
  const start = performance.now()
  // Each drawing is flushed by itself; otherwise React could merge the renders and draw just the
  // last one. All go to one root, so a later drawing with the same type and key updates the
  // earlier one instead of mounting anew.
  for (const drawing of drawings) flushSync(() => root.render(drawing))
  const duration = performance.now() - start
  flushSync(() => root.unmount())
  return duration
}

/** As a test run writes it: a mark and a time in colour on each line. */
const line = (index: number): string =>
  `\u001B[32m✓\u001B[39m src/dairy/route-${index}.test.ts \u001B[2m(\u001B[22m${index % 40} tests\u001B[2m)\u001B[22m \u001B[33m${index % 900} ms\u001B[39m\n`
/**
 * The lines come to a little over a million characters, so the cut applies and may fall in the
 * middle of a line.
 */
const output = Array.from({ length: 12_000 }, (_, index) => line(index))
  .join("")
  .slice(0, 1_000_000)
/**
 * Output as it arrives: each text starts with the one before it. With a million characters, step 0
 * holds the first 10,000, step 1 the first 20,000 and step 99 everything.
 */
const growingOutput = Array.from({ length: 100 }, (_, step) =>
  output.slice(0, ((step + 1) * output.length) / 100)
)

function parseWholeOutput(): number {
  const start = performance.now()
  // One pass over the final text, without React. The result is dropped because only the time
  // matters.
  Anser.ansiToJson(output, { json: true, use_classes: true, remove_empty: true })
  return performance.now() - start
}

const rows = Array.from({ length: 1000 }, (_, index) => index)

function TableParts() {
  return (
    <table>
      <SivoTableHeader>
        <SivoTableRow>
          <SivoTableHead>File</SivoTableHead>
          <SivoTableHead>Size</SivoTableHead>
        </SivoTableRow>
      </SivoTableHeader>
      <SivoTableBody>
        {rows.map((index) => (
          <SivoTableRow key={index}>
            <SivoTableCell>Notes of week {index}.md</SivoTableCell>
            <SivoTableCell>{index} KB</SivoTableCell>
          </SivoTableRow>
        ))}
      </SivoTableBody>
    </table>
  )
}

/**
 * Repeated on each plain row as a finished string, so that no class names are put together during
 * the timing.
 */
const rowClasses =
  "border-b border-default transition-colors duration-150 data-[state=selected]:bg-state-selected data-[state=selected]:duration-0"

/** The elements that `TableParts` draws, written out. */
function PlainTable() {
  return (
    <table>
      <thead className="bg-muted text-xs text-default [&_tr]:border-b">
        <tr className={rowClasses}>
          <th scope="col" className="h-10 p-2 text-start align-middle font-medium">
            File
          </th>
          <th scope="col" className="h-10 p-2 text-start align-middle font-medium">
            Size
          </th>
        </tr>
      </thead>
      <tbody className="[&_tr:last-child:not(:only-child)]:border-b-0">
        {rows.map((index) => (
          <tr key={index} className={rowClasses}>
            <td className="p-2 align-middle">Notes of week {index}.md</td>
            <td className="p-2 align-middle">{index} KB</td>
          </tr>
        ))}
      </tbody>
    </table>
  )
}

/**
 * Spreads the files over 50 areas with 8 parts each and 50 files in each part. Index 450, for
 * example, gives area-0/part-50/file-450.ts. The index in the file name keeps the paths unique.
 */
const files = Array.from({ length: 20_000 }, (_, index): FileTreeEntry => ({
  path: `area-${index % 50}/part-${index % 400}/file-${index}.ts`,
  kind: "file"
}))
const paths = files.map(({ path }) => path)

function openBareTree(): number {
  const start = performance.now()
  const tree = new FileTree({ paths, itemHeight: 28 })
  tree.render({ containerWrapper: container })
  const duration = performance.now() - start
  // The tree is not React's, so it has to be taken down by hand before the container can serve
  // another run.
  tree.cleanUp()
  container.replaceChildren()
  return duration
}

Object.assign(globalThis, {
  // The elements are created before the clock starts. They share one key, so this measures a
  // single component whose text grows a hundred times.
  drawGrowingOutput: () =>
    timeDrawings(growingOutput.map((text) => <SivoAnsiText key="output" text={text} />)),
  parseWholeOutput,
  mountTableParts: () => timeDrawings([<TableParts key="parts" />]),
  mountPlainTable: () => timeDrawings([<PlainTable key="plain" />]),
  openFileTree: () => timeDrawings([<SivoFileTree key="tree" label="Files" entries={files} />]),
  openBareTree
})
