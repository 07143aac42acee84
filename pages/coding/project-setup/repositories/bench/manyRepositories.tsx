/*
 * Mounts the repository picker with example data on a bare page and lets a benchmark swap what is
 * on the stage. The content is a module variable that the stage reads as an external store; the
 * functions put on the global object replace it and redraw at once. The plain picker is a copy of
 * the visible elements without the picker's own components, and has to be taken while the real one
 * is shown.
 */
import { useSyncExternalStore, type ReactNode } from "react"
import { flushSync } from "react-dom"
import { createRoot } from "react-dom/client"
import { toPlainElement } from "../../../../base/design-system/gallery/toPlainElement.ts"
import { SivoProvider } from "../../../../base/design-system/index.ts"
import { EnglishTexts } from "../../../../base/i18n/index.ts"
import {
  answerForProjects,
  ExampleProjects,
  projectService
} from "../../dialog/examples/ExampleNewProject.tsx"
import { aScope } from "../examples/gitProviderAnswers.ts"
import { ChooseRepositories } from "../listing/ChooseRepositories.tsx"
import "../../../../base/design-system/styles.css"

const target = {
  kind: "scoped",
  scope: aScope("tidewater"),
  canReturnToScopes: true,
  canReturnToProviders: false
} as const

/**
 * Created once, so the store hands out the same element on each read. It mounts anew only after
 * something else was shown.
 */
const picker = (
  <ChooseRepositories
    target={target}
    selected={[]}
    onSelectedChange={() => {}}
    canAccept={() => true}
    onAccept={() => {}}
    onLeaveApp={async () => {}}
    back={{ onBack: () => {} }}
  />
)

let content: ReactNode = picker
const listeners = new Set<() => void>()

function show(next: ReactNode): void {
  content = next
  // Forces React to render before the call returns, so the work falls within the measured call and
  // not in a later task.
  flushSync(() => listeners.forEach((listener) => listener()))
}

function subscribe(listener: () => void): () => void {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

const Stage = () => (
  // As high as in its dialog.
  <main className="flex h-132 w-150 flex-col">
    {useSyncExternalStore(subscribe, () => content)}
  </main>
)

answerForProjects()
const service = projectService()
createRoot(document.getElementById("root")!).render(
  <EnglishTexts>
    <SivoProvider themeStore={{ subscribe: () => () => {}, get: () => "light", set: () => {} }}>
      <ExampleProjects service={service}>
        <Stage />
      </ExampleProjects>
    </SivoProvider>
  </EnglishTexts>
)

/**
 * Stays null until the copy is made, and showing it before then leaves the stage empty.
 */
let plainPicker: ReactNode = null

/** Keeps what can be seen now as plain elements. */
function copyPicker(): void {
  // The clone is detached and has no layout, so positions are measured on the rows in the document
  // and the count is applied to the clone.
  const stage = document.querySelector("main")!.cloneNode(true) as Element
  const rows = [...document.querySelectorAll("[role=option]")]
  const { bottom } = document.querySelector("[role=listbox]")!.getBoundingClientRect()
  // Counts the rows that begin above the lower edge of the list. With the edge at 100 and rows at
  // 0, 40, 80 and 120, three are kept and the fourth is removed.
  const seen = rows.filter((row) => row.getBoundingClientRect().top < bottom).length
  for (const row of [...stage.querySelectorAll("[role=option]")].slice(seen)) row.remove()
  plainPicker = [...stage.children].map(toPlainElement)
}

Object.assign(globalThis, {
  copyPicker,
  closePicker: () => show(null),
  openPicker: () => show(picker),
  openPlainPicker: () => show(plainPicker)
})
