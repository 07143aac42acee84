/*
 * Mounts the deck editor on a plain page with decks held in memory, and puts functions on the
 * global object to drive and time it from outside. openDeck has to come first, since showEditor
 * and saveDeck use the draft that it leaves in module state. Each showing unmounts the root before
 * it, as both the editor and the bare fields use the same place.
 */
import { createRoot, type Root } from "react-dom/client"
import { SivoProvider } from "../../../base/design-system/index.ts"
import { base64ToBytes } from "../../../base/desktop-api/index.ts"
import { EnglishTexts } from "../../../base/i18n/index.ts"
import { CanvaPresentationEditor } from "../CanvaPresentationEditor.tsx"
import { DeckDraft } from "../session/DeckDraft.ts"
import "../../../base/design-system/styles.css"

const themeStore = { subscribe: () => () => {}, get: () => "light" as const, set: () => {} }
const place = document.getElementById("root")!
let draft: DeckDraft | null = null
let root: Root | null = null

const nextFrame = () => new Promise(requestAnimationFrame)

/**
 * A new id each time, so every store answers with another version.
 */
const version = () => ({ versionId: crypto.randomUUID(), updatedAt: new Date() })

async function openDeck(base64: string): Promise<void> {
  // The editor goes first, so it isn't still mounted on a draft that has ended.
  root?.unmount()
  draft?.end()
  draft = new DeckDraft({
    read: async () => ({
      pptx: new Blob([base64ToBytes(base64)]),
      maxPptxBytes: 200_000_000,
      version: version()
    }),
    store: async (pptx) => {
      // The bytes are read through and then dropped. A later read gives the deck that was passed
      // in.
      await pptx.arrayBuffer()
      return version()
    },
    isConflict: () => false,
    keep: () => {}
  })
  await draft.whenLoaded
  await showEditor()
}

/** Shows the deck that is open anew. Gives the milliseconds until its slides can be seen. */
async function showEditor(): Promise<number> {
  root?.unmount()
  // A frame passes before the clock starts, to keep the unmounting out of the measured time.
  await nextFrame()
  const start = performance.now()
  root = createRoot(place)
  root.render(
    <EnglishTexts>
      <SivoProvider themeStore={themeStore}>
        <CanvaPresentationEditor draft={draft!} />
      </SivoProvider>
    </EnglishTexts>
  )
  // Looks once per frame, so the result is only as fine as the frames are.
  while (!place.querySelector("li svg [data-element], button svg [data-element]")) await nextFrame()
  return performance.now() - start
}

/** A text field and a box as browsers have them, to compare with. */
function showBare(): void {
  root?.unmount()
  root = createRoot(place)
  root.render(
    <>
      <textarea aria-label="Bare" className="size-100" />
      <div
        data-bare
        className="absolute top-100 left-100 size-20 bg-brand"
        onPointerMove={(event) => {
          // The box follows only while a button is held.
          if (event.buttons === 0) return
          event.currentTarget.setPointerCapture(event.pointerId)
          event.currentTarget.style.transform = `translate(${event.clientX - 440}px, ${event.clientY - 440}px)`
        }}
      />
    </>
  )
}

/** Frames from each key press until `count` tells of another number of letters. */
function watchKeys(count: () => number): number[] {
  // Returned at once and filled as keys are pressed, so the caller reads later results from the
  // same array.
  const frames: number[] = []
  addEventListener(
    "keydown",
    () => {
      // The listener is on the window in the capture phase, so this counts before the editor or
      // the field handles the key.
      const before = count()
      let passed = 0
      const look = (): void => {
        // 0 means that the change was there at the first frame after the key, 2 that two looks
        // came too early.
        if (count() !== before) frames.push(passed)
        else {
          passed += 1
          requestAnimationFrame(look)
        }
      }
      requestAnimationFrame(look)
    },
    true
  )
  return frames
}

/**
 * Goes up from the first drawn paragraph to its parent, so the paragraphs beside it count too. 0
 * while there is none.
 */
const countDrawn = () =>
  place.querySelector("section [data-paragraph]")?.parentElement?.textContent.length ?? 0
const countTyped = () => place.querySelector("textarea")?.value.length ?? 0

Object.assign(globalThis, {
  openDeck,
  showEditor,
  showBare,
  // Both watches measure in the same way, which makes the editor's frames comparable with those of
  // the bare field.
  watchDrawn: () => watchKeys(countDrawn),
  watchTyped: () => watchKeys(countTyped),
  saveDeck: async () => {
    // The status is read only after the flush has settled, so it tells how the saving went.
    await draft!.flush()
    return draft!.getState().status
  }
})
