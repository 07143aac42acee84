/*
 * Draws 500 connectors in a real browser page and puts four measuring functions on globalThis,
 * each of which resolves to milliseconds. One root stays mounted throughout; a measurement swaps
 * what stands inside it by replacing one module variable and telling the listeners. Two functions
 * time the real thing: opening the list, and typing a letter into the search. The other two time
 * the rows in sight mounted again as plain elements, and must run the real thing first, because
 * they copy those rows out of the document.
 */
import { useSyncExternalStore, type ReactNode } from "react"
import { flushSync } from "react-dom"
import { createRoot } from "react-dom/client"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import { toPlainElement } from "../../../base/design-system/gallery/toPlainElement.ts"
import { SivoProvider } from "../../../base/design-system/index.ts"
import { EnglishTexts } from "../../../base/i18n/index.ts"
import { aConnector, ready } from "../../../parts/connectors/examples/aConnector.ts"
import { ExampleConnections } from "../../../parts/connectors/examples/ExampleConnections.tsx"
import { ConnectorSortKey } from "../../../parts/connectors/index.ts"
import { ConnectionsOverviewV2 } from "../overview/ConnectionsOverviewV2.tsx"
import { ConnectorList } from "../overview/ConnectorList.tsx"
import "../../../base/design-system/styles.css"

const words = ["Harbour", "Market", "Ferry", "Dairy", "Tide", "Cellar", "Quay"]

/**
 * The index makes each name unique, while the words repeat in different steps. Index 8 gives
 * "market_8", the title "Market Tide 8" (24 % 5 is 4) and a description with "Cellar" (40 % 7 is
 * 5). Every third one, starting with 0, is ready.
 */
const connectors = Array.from({ length: 500 }, (_, index) =>
  aConnector(
    {
      name: `${words[index % 7]}_${index}`.toLowerCase(),
      title: `${words[index % 7]} ${words[(index * 3) % 5]} ${index}`,
      description: `Reads and writes what ${words[(index * 5) % 7]} ${index} keeps`
    },
    index % 3 === 0 ? ready : {}
  )
)

let content: ReactNode = <ConnectionsOverviewV2 />
const listeners = new Listeners()

/**
 * The content must change before the listeners hear of it: useSyncExternalStore then reads it
 * again, and draws nothing if it finds the same value.
 */
function show(next: ReactNode): void {
  content = next
  listeners.tell()
}

const Stage = () => useSyncExternalStore(listeners.subscribe, () => content)

createRoot(document.getElementById("root")!).render(
  <EnglishTexts>
    <SivoProvider themeStore={{ subscribe: () => () => {}, get: () => "light", set: () => {} }}>
      <ExampleConnections connectors={connectors} isUnified>
        <Stage />
      </ExampleConnections>
    </SivoProvider>
  </EnglishTexts>
)

/**
 * Without flushSync React could draw after the clock is read. The time covers rendering and
 * changing the document, not the painting that follows.
 */
function timeDrawing(content: ReactNode): number {
  const start = performance.now()
  flushSync(() => show(content))
  return performance.now() - start
}

const search = () => document.querySelector<HTMLInputElement>("input[type=search]")!

/**
 * Clearing the stage first, outside the measured time, makes the list mount anew instead of being
 * updated.
 */
function openList(): number {
  flushSync(() => show(null))
  return timeDrawing(
    <ConnectorList
      connectors={connectors}
      shown={new Set(connectors)}
      search=""
      sortKey={ConnectorSortKey.name}
      toSections={(items) => [{ key: "all", title: "All", items }]}
      fallback={null}
    />
  )
}

async function typeLetter(): Promise<number> {
  flushSync(() => show(null))
  flushSync(() => show(<ConnectionsOverviewV2 />))
  // Nobody types before the first picture, with which the list learns how high it is.
  await new Promise(requestAnimationFrame)
  await new Promise(requestAnimationFrame)
  const input = search()
  // React looks for what has changed since it last set the value.
  Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, "value")!.set!.call(input, "q")
  // The clock starts once the page has settled and the value is set. The event has to bubble, as
  // React listens at the root, and the empty flushSync finishes synchronous work still waiting.
  const start = performance.now()
  input.dispatchEvent(new InputEvent("input", { bubbles: true }))
  flushSync(() => {})
  return performance.now() - start
}

/** The rows that can be seen now, as plain elements. */
function mountPlainRows(): number {
  // Positions and copies are taken before the stage is cleared, since a removed element measures
  // zero. Only the upper edge counts, so a row cut off by the window's bottom is included.
  const rows = [...document.querySelectorAll("section [role=link]")]
    .filter((row) => row.getBoundingClientRect().top < innerHeight)
    .map(toPlainElement)
  flushSync(() => show(null))
  return timeDrawing(<div>{rows}</div>)
}

/** Ten quiet ones: whatever else the machine does meanwhile makes the others longer. */
const tenTimes = (measure: () => number | Promise<number>) => async (): Promise<number> => {
  const times: number[] = []
  for (let time = 0; time < 12; time++) {
    // Nobody opens one list right after the other.
    await new Promise(requestAnimationFrame)
    times.push(await measure())
  }
  // Of twelve times the third shortest stands for a quiet run: if that is 4 ms, the answer is 40.
  return 10 * times.toSorted((one, other) => one - other)[2]!
}

Object.assign(globalThis, {
  openList: tenTimes(openList),
  typeLetter: tenTimes(typeLetter),
  mountRowsOfList: tenTimes(() => {
    openList()
    return mountPlainRows()
  }),
  mountFoundRows: tenTimes(async () => {
    await typeLetter()
    return mountPlainRows()
  })
})
