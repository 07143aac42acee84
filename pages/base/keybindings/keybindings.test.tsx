/*
 * Drives the keybinding parts in a browser: small components register commands under a provider,
 * and key presses set them off. What runs is pushed into the shared list `ran`, which `press`
 * empties before the keys and copies after them. Where a dialog has to close first, the command
 * runs later from a timer, so those cases poll `ran` itself instead of the copy. Two cases need no
 * page: one uses the registry alone, the other the rule for keys while the user writes.
 */
import { useRef, useState, type ReactNode } from "react"
import { flushSync } from "react-dom"
import { createRoot } from "react-dom/client"
import { describe, expect, it, onTestFinished } from "vitest"
import { page, userEvent } from "vitest/browser"
import {
  appCommands,
  defineSivoKeybinding,
  defineSivoKeybindingBoundary,
  type SivoKeybinding,
  type SivoKeyCombo
} from "#shared/desktop/keybindings/index.ts"
import { mount } from "../design-system/gallery/mount.tsx"
import {
  SivoDialog,
  SivoDialogContent,
  SivoDialogTitle,
  useSivoConfirmDialog
} from "../design-system/index.ts"
import {
  useSivoFindActiveKeybindings,
  useSivoHandleKeybinding,
  useSivoKeybindingRuns
} from "./commandHooks.ts"
import { CommandHandlers } from "./dispatch/CommandHandlers.ts"
import { isSivoKeyComboAllowedInFocusedInput } from "./dispatch/isSivoKeyComboAllowedInFocusedInput.ts"
import { SivoKeybindingLabel } from "./labels/SivoKeybindingLabel.tsx"
import { SivoKeybindingBoundary } from "./SivoKeybindingBoundary.tsx"
import { SivoKeybindingProvider } from "./SivoKeybindingProvider.tsx"

/**
 * `more` is spread last and replaces whole fields: the defaults of `bare` take the place of the
 * Alt chord and are not added to it.
 */
function aCommand(id: string, key: string, more: Partial<SivoKeybinding> = {}) {
  return defineSivoKeybinding({
    id,
    label: id,
    category: "actions",
    scope: "application",
    availability: [{ environment: "web", platforms: ["macos", "windows", "linux"] }],
    defaults: { bindings: [{ type: "chord", key, modifiers: ["alt"] }] },
    ...more
  })
}

const open = aCommand("open", "o")
const close = aCommand("close", "c")
const bare = aCommand("bare", "b", {
  defaults: { bindings: [{ type: "chord", key: "b", modifiers: [] }] }
})
/**
 * Only `close` is allowed through, so with the focus in here `open` loses its Alt+O. Commands that
 * live in the region are not held back by it.
 */
const editor = defineSivoKeybindingBoundary({
  id: "editor",
  label: "editor",
  keys: { type: "opaque", allowedCommands: [close] }
})
/**
 * Has the same Alt+O as `open`, so that the focus alone decides between the two.
 */
const openInEditor = aCommand("openInEditor", "o", { boundary: editor })
const panel = defineSivoKeybindingBoundary({
  id: "panel",
  label: "panel",
  keys: { type: "opaque", allowedCommands: [open, close] }
})

const ran: string[] = []

function Handler({ command, name }: { readonly command: SivoKeybinding; readonly name?: string }) {
  useSivoHandleKeybinding({
    keybinding: command,
    enabled: true,
    handler: () => ran.push(name ?? command.id)
  })
  return null
}

/**
 * Several panels share one boundary definition and one command, so only `boundaryRef` tells their
 * handlers apart. With `asChild` the mark and the reference land on the same div, which lets the
 * handler's region be compared with the focused one by element.
 */
function Panel({ name }: { readonly name: string }) {
  const boundaryRef = useRef<HTMLDivElement>(null)
  useSivoHandleKeybinding({
    keybinding: close,
    enabled: true,
    handler: () => ran.push(`close ${name}`),
    boundaryRef
  })
  return (
    <SivoKeybindingBoundary boundary={panel} asChild>
      <div ref={boundaryRef}>
        <button type="button" id={name}>
          {name}
        </button>
      </div>
    </SivoKeybindingBoundary>
  )
}

async function show(children: ReactNode) {
  const container = document.body.appendChild(document.createElement("main"))
  const root = createRoot(container)
  // Unmounting also takes the provider's key listener off the window; one left behind would answer
  // the presses of later tests and write into the same list.
  onTestFinished(() => {
    root.unmount()
    container.remove()
  })
  // Flushed at once, so that the elements are in the document and the handlers registered before
  // the first press.
  flushSync(() => root.render(<SivoKeybindingProvider>{children}</SivoKeybindingProvider>))
}

/**
 * The focus is set before the keys, because regions are looked up from the active element; without
 * a selector it is taken away, so that no region has it. A run that comes after the return shows
 * in `ran` but not in the copy given back.
 */
async function press(keys: string, selector?: string): Promise<readonly string[]> {
  ran.length = 0
  if (selector) document.querySelector<HTMLElement>(selector)?.focus()
  else (document.activeElement as HTMLElement | null)?.blur()
  await userEvent.keyboard(keys)
  return [...ran]
}

describe("a key press", () => {
  it("runs the command of the region that has the focus before those of the page", async () => {
    await show(
      <>
        <Handler command={open} />
        <Handler command={close} />
        <Handler command={openInEditor} />
        <SivoKeybindingBoundary
          boundary={editor}
          reservedWhen={[{ binding: close.defaults.bindings[0]!, when: () => isReserved }]}
        >
          <button type="button">Editor</button>
        </SivoKeybindingBoundary>
      </>
    )
    // Declared after the render, yet in time: `when` reads it only on a press with the focus
    // inside the editor.
    let isReserved = false
    expect(await press("{Alt>}o{/Alt}")).toEqual(["open"])
    expect(await press("{Alt>}o{/Alt}", "button")).toEqual(["openInEditor"])
    expect(await press("{Alt>}c{/Alt}", "button")).toEqual(["close"])
    isReserved = true
    // The editor allows `close`, but its reservation covers the same Alt+C, and while that holds
    // it wins over the list of allowed commands.
    expect(await press("{Alt>}c{/Alt}", "button")).toEqual([])
  })

  it("runs the handler of the panel that has the focus", async () => {
    await show(
      <>
        <Panel name="first" />
        <Panel name="second" />
      </>
    )
    expect(await press("{Alt>}c{/Alt}", "#first")).toEqual(["close first"])
    expect(await press("{Alt>}c{/Alt}", "#second")).toEqual(["close second"])
  })

  it("writes into a text and runs what writes nothing", async () => {
    await show(
      <>
        <Handler command={bare} />
        <Handler command={open} />
        <input aria-label="Text" />
      </>
    )
    expect(await press("b")).toEqual(["bare"])
    // Without a modifier the key belongs to the text, so no command is found, the default is not
    // prevented and the letter lands in the input.
    expect(await press("b", "input")).toEqual([])
    expect(document.querySelector("input")?.value).toBe("b")
    expect(await press("{Alt>}o{/Alt}", "input")).toEqual(["open"])
  })

  it("is left to the part of the page that has used it", async () => {
    await show(
      <>
        <Handler command={open} />
        <button type="button" onKeyDown={(event) => event.preventDefault()}>
          Part
        </button>
      </>
    )
    // The button hears the event before it bubbles up to the window, where a press whose default
    // is prevented is passed over.
    expect(await press("{Alt>}o{/Alt}", "button")).toEqual([])
  })
})

const isDialogOpen = () => document.querySelector("[role=dialog][data-state=open]") !== null

it("closes an open dialog first, and runs nothing while the dialog holds on", async () => {
  let holdsOn = true
  const stay = aCommand("stay", "s", { keepsDialogs: true })
  await show(
    <>
      <Handler command={open} />
      <Handler command={stay} />
      <SivoDialog defaultOpen>
        <SivoDialogContent
          aria-describedby={undefined}
          onEscapeKeyDown={(event) => holdsOn && event.preventDefault()}
        >
          <SivoDialogTitle>Edit</SivoDialogTitle>
          <input aria-label="Text" />
        </SivoDialogContent>
      </SivoDialog>
    </>
  )
  // The dialog refuses the Escape that is sent to it, so it is still open when the count is taken
  // again, and the command is dropped.
  expect(await press("{Alt>}o{/Alt}", "input")).toEqual([])
  // `keepsDialogs` lets the command run at once, with no Escape sent and the dialog left open.
  expect(await press("{Alt>}s{/Alt}", "input")).toEqual(["stay"])
  expect(isDialogOpen()).toBe(true)
  holdsOn = false
  await press("{Alt>}o{/Alt}", "input")
  // Now the Escape closes the dialog, and the command runs again from a timeout, which may come
  // after `press` has returned.
  await expect.poll(() => ran).toEqual(["open"])
  expect(isDialogOpen()).toBe(false)
})

/**
 * Escape does not close this dialog but puts a question over it; only Discard closes it. One open
 * dialog thus becomes two, which is how leaveOpenModal knows that it has to wait for an answer.
 */
function Edit() {
  const { confirm } = useSivoConfirmDialog()
  const [isOpen, setIsOpen] = useState(true)
  const ask = () =>
    confirm({ title: "Sure?", confirm: { label: "Discard", onClick: () => setIsOpen(false) } })
  return (
    <SivoDialog open={isOpen} onOpenChange={ask}>
      <SivoDialogContent aria-describedby={undefined}>
        <SivoDialogTitle>Edit</SivoDialogTitle>
        <input aria-label="Text" />
      </SivoDialogContent>
    </SivoDialog>
  )
}

it("goes on after the question whether what was written can go, unless the answer is no", async () => {
  await mount(
    <SivoKeybindingProvider>
      <Handler command={open} />
      <Edit />
    </SivoKeybindingProvider>
  )
  await press("{Alt>}o{/Alt}", "input")
  // Cancel takes away the question and leaves the first dialog, so one is still open after the
  // wait and nothing runs.
  await page.getByRole("button", { name: "Cancel" }).click()
  // The next press has to start from one open dialog again; with the question still there it would
  // count two.
  await expect.element(page.getByText("Sure?")).not.toBeInTheDocument()
  await press("{Alt>}o{/Alt}", "input")
  await page.getByRole("button", { name: "Discard" }).click()
  await expect.poll(() => ran).toEqual(["open"])
})

it("tells of each run, and which commands can run", async () => {
  const runs: string[] = []
  let active: readonly string[] = []
  function Listener() {
    useSivoKeybindingRuns(({ command, source }) => runs.push(`${command.id} by ${source}`))
    const findActive = useSivoFindActiveKeybindings()
    return (
      <button
        type="button"
        onClick={() => {
          // Null asks as if nothing had the focus: no region is around it, and `open`, which
          // belongs to the whole page, can still run.
          active = findActive(null).map(({ id }) => id)
        }}
      >
        Find
      </button>
    )
  }
  await show([<Handler key={1} command={open} />, <Listener key={2} />])
  await press("{Alt>}o{/Alt}")
  expect(runs).toEqual(["open by keyboard"])
  await userEvent.click(document.querySelector("button")!)
  expect(active).toEqual(["open"])
})

it("does what a menu asks of a page that is still coming, once it can", async () => {
  ran.length = 0
  const handlers = new CommandHandlers()
  handlers.runFromOutside("open", "desktop")
  // `close` is not what was asked for and changes nothing. The first `open` takes the waiting run
  // and clears it, so the second schedules no other, and one entry is left in the list.
  for (const keybinding of [close, open, open]) {
    const handler = () => ran.push(keybinding.id)
    handlers.register({ current: { keybinding, enabled: true, handler } })
  }
  await expect.poll(() => ran).toEqual(["open"])
})

it("shows a command's keys, and nothing for a command that does not exist here", async () => {
  await show(
    <p>
      <SivoKeybindingLabel keybinding={open} />
      <SivoKeybindingLabel keybinding={appCommands.reload} />
    </p>
  )
  // The paragraph holds both labels, so the exact text also shows that the second adds nothing,
  // not even a space.
  expect(document.querySelector("p")?.textContent).toBe("Alt O")
})

const keys = (key: string, ...modifiers: ("mod" | "ctrl" | "alt" | "shift")[]): SivoKeyCombo => ({
  type: "chord",
  key,
  modifiers
})

// Shift does not count as a modifier here, so Shift+K is left with none and stays with the text,
// while F5 passes with none at all. Alt alone passes on Linux even with an arrow, but on macOS it
// types or edits. An arrow with `mod` moves the cursor on both, and Ctrl with a letter does so
// only on macOS.
it.each([
  { binding: keys("k", "mod"), linux: true, macos: true },
  { binding: keys("k", "shift"), linux: false, macos: false },
  { binding: keys("f5"), linux: true, macos: true },
  { binding: keys("m", "alt"), linux: true, macos: false },
  { binding: keys("arrowleft", "alt"), linux: true, macos: false },
  { binding: keys("arrowleft", "mod"), linux: false, macos: false },
  { binding: keys("e", "ctrl"), linux: true, macos: false }
])("while the user writes, $binding is for commands: $linux, on macOS $macos", (row) => {
  expect(isSivoKeyComboAllowedInFocusedInput(row.binding, "linux")).toBe(row.linux)
  expect(isSivoKeyComboAllowedInFocusedInput(row.binding, "macos")).toBe(row.macos)
})
