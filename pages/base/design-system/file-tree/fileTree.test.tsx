/*
 * Mounts the tree and its layout in a browser and checks what their users and owners would notice:
 * marks, menus, scrolling, widths, opened folders and suspended views. Small components with state
 * play the owner where a test needs props to change. Rows are drawn in a shadow root and not
 * always at once, so the helpers look inside it anew on each call and most expectations poll.
 */
import { Suspense, use, useState } from "react"
import { expect, it, vi } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../gallery/mount.tsx"
import { SivoDropdownMenuItem } from "../menu/SivoDropdownMenuItems.tsx"
import type { FileTreeEntry } from "./FileTreeEntry.ts"
import { SivoFileTree } from "./SivoFileTree.tsx"
import { SivoFileTreeLayout } from "./SivoFileTreeLayout.tsx"

/**
 * Gives an empty array while no tree is drawn, so that a poll can try again instead of failing on
 * null.
 */
const inTree = <Found extends Element>(selector: string) =>
  Array.from(
    document
      .querySelector("file-tree-container")
      ?.shadowRoot?.querySelectorAll<Found & Element>(selector) ?? []
  )
/**
 * Takes the tree's own path, in which a folder ends with a slash: "src/" for the entry "src".
 */
const rowOf = (path: string) => inTree<HTMLElement>(`[data-item-path="${path}"]`)[0]
const viewport = () => inTree<HTMLElement>("[data-file-tree-virtualized-scroll]")[0]!
/**
 * With rows of 28 px these make 2800 px, ten times the height of the boxes that scroll below.
 */
const files = Array.from({ length: 100 }, (_, index) => ({
  path: `week-${index}.md`,
  kind: "file" as const
}))

it("says what marks mean, finds parts of names, and gives a menu to each row", async () => {
  const entries: readonly FileTreeEntry[] = [
    { path: "src", kind: "directory", change: { kind: "modified", description: "Changed" } },
    { path: "src/a-name-with-two-segments.ts", kind: "file" },
    { path: "out.bin", kind: "file" }
  ]
  // "Commit" hands over the same paths without their changes, so rows stay while their marks go.
  function Tree() {
    const [shown, setShown] = useState(entries)
    return (
      <div style={{ height: 300, width: 200 }}>
        <button onClick={() => setShown(entries.map(({ path, kind }) => ({ path, kind })))}>
          Commit
        </button>
        <SivoFileTree
          label="Files"
          entries={shown}
          initialExpandedPaths={["src"]}
          ignoredPaths={["out.bin"]}
          ignoredDescription="Ignored"
          highlightedRanges={new Map([["src/a-name-with-two-segments.ts", { start: 16, end: 26 }]])}
          renderContextMenu={({ path, kind }) => (
            <SivoDropdownMenuItem>{`${kind} ${path}`}</SivoDropdownMenuItem>
          )}
        />
      </div>
    )
  }
  await mount(<Tree />)
  const titles = () => ["src/", "out.bin"].map((path) => rowOf(path)?.getAttribute("title"))
  await expect.poll(titles).toEqual(["Changed", "Ignored"])
  // The range 16 to 26 of the name is "segments.t". A name may be split into two segments, and
  // each stands there twice, so the same text can be found more than once. The set keeps one of
  // each, and joining them bridges the split.
  const [highlight] = [...CSS.highlights.values()]
  const parts = new Set(Array.from(highlight!, (range) => (range as Range).toString()))
  expect([...parts].join("")).toBe("segments.t")

  const row = rowOf("src/")!
  // The row lies in a shadow root: without `composed` the event would end there and not reach a
  // listener outside.
  row.dispatchEvent(new MouseEvent("contextmenu", { bubbles: true, composed: true, button: 2 }))
  await expect.element(page.getByRole("menuitem", { name: "directory src" })).toBeVisible()
  await userEvent.keyboard("{Escape}")
  // Stands for a title that other code has set. The tree may take back only what it said itself:
  // the title of "src/" goes with its change, this one stays.
  rowOf("out.bin")!.setAttribute("title", "Of somebody else")
  await userEvent.click(page.getByRole("button", { name: "Commit" }))
  await expect.poll(titles).toEqual([null, "Of somebody else"])
})

it("follows its owner's scroll position, and tells that of the user once", async () => {
  const onScroll = vi.fn()
  function Tree() {
    const [top, setTop] = useState(280)
    return (
      <div style={{ height: 280 }}>
        <SivoFileTree
          label="Files"
          entries={files}
          scrollPosition={{ top, left: 0 }}
          onScrollPositionChange={onScroll}
        />
        <button onClick={() => setTop(1e6)}>End</button>
      </div>
    )
  }
  await mount(<Tree />)
  await expect.poll(() => viewport().scrollTop).toBe(280)
  await userEvent.click(page.getByRole("button", { name: "End" }))
  // The browser limits 1e6 to the furthest position, 2800 - 280 = 2520.
  await expect.poll(() => viewport().scrollTop).toBe(100 * 28 - 280)
  // Both moves so far came from the owner's prop, and must not be told back to it. The next one is
  // set on the viewport itself, as a user's scrolling would.
  expect(onScroll).not.toHaveBeenCalled()
  viewport().scrollTop = 560
  await expect.poll(() => onScroll.mock.calls).toEqual([[{ top: 560, left: 0 }]])
})

// No entry names the folder: "z/" comes from the path of the file. While it is closed the file has
// no row, so nothing may scroll yet.
it("reveals a file when its folder is opened", async () => {
  const entries = [...files, { path: "z/deep.md", kind: "file" as const }]
  await mount(
    <div style={{ height: 280 }}>
      <SivoFileTree label="Files" entries={entries} revealPath="z/deep.md" />
    </div>
  )
  await expect.poll(() => rowOf("z/")).toBeTruthy()
  expect(viewport().scrollTop).toBe(0)
  rowOf("z/")!.click()
  await expect.poll(() => rowOf("z/deep.md")).toBeTruthy()
})

/**
 * The parent of the paragraph is the pane that carries the tree's width.
 */
const readWidth = () =>
  page.getByText("Tree").element().parentElement!.getBoundingClientRect().width

it("keeps the width of the tree in the user's text size", async () => {
  const root = document.documentElement
  const onChange = vi.fn()
  await mount(
    <div style={{ width: 1000, height: 200 }}>
      <SivoFileTreeLayout treeWidth={20} preview="A file" onTreeWidthChange={onChange}>
        <p>Tree</p>
      </SivoFileTreeLayout>
    </div>
  )
  const before = readWidth()
  const size = Number.parseFloat(getComputedStyle(root).fontSize)
  expect(before).toBe(20 * size)
  // The width is kept in rem, so 20 rem at the larger size are 30 of the old ones. With 14 px, 280
  // px become 420, still below the pane's limit of 1000 - 24 * 21 = 496 px.
  root.style.fontSize = `${size * 1.5}px`
  await expect.poll(readWidth).toBe(30 * size)
  // Larger text changes the pixels but not the stored width, so the owner has nothing to store.
  expect(onChange).not.toHaveBeenCalled()
  root.style.fontSize = ""
  const edge = page.getByRole("separator")
  ;(edge.element() as HTMLElement).focus()
  await userEvent.keyboard("{ArrowRight}")
  // One key press adds 1 rem to the 20 shown.
  expect(onChange).toHaveBeenCalledWith(21)
})

it("looks as its owner says, who loads what is in a folder when it opens", async () => {
  const onFileClick = vi.fn()
  function Tree() {
    // The inner folder counts as expanded although the one around it is closed and its entry is
    // not loaded yet.
    const [expanded, setExpanded] = useState<readonly string[]>(["closed/inner"])
    const [selected, setSelected] = useState<readonly string[]>(["a.md"])
    const isOpen = expanded.includes("closed")
    const loaded: readonly FileTreeEntry[] = [{ path: "closed/inner", kind: "directory" }]
    const [root] = useState<readonly FileTreeEntry[]>([
      { path: "closed", kind: "directory" },
      { path: "a.md", kind: "file" }
    ])
    return (
      <div style={{ height: 300 }}>
        <SivoFileTree
          label="Files"
          entries={isOpen ? [...root, ...loaded] : root}
          expandedPaths={expanded}
          onExpandedChange={(path, isExpanded) =>
            setExpanded(isExpanded ? [...expanded, path] : expanded.filter((one) => one !== path))
          }
          selectedPaths={selected}
          onSelectionChange={setSelected}
          onFileClick={onFileClick}
        />
        <output>{[...expanded, "-", ...selected].join(" ")}</output>
      </div>
    )
  }
  await mount(<Tree />)
  const state = page.getByRole("status")
  const isExpanded = (path: string) => rowOf(path)?.getAttribute("aria-expanded")
  await expect.poll(() => rowOf("a.md")?.getAttribute("aria-selected")).toBe("true")
  expect(isExpanded("closed/")).toBe("false")
  rowOf("closed/")!.click()
  // A click on a folder both opens and selects it. Only now does the owner add the inner entry.
  await expect.element(state).toHaveTextContent("closed/inner closed - closed")
  // It was open before the folder around it was closed.
  await expect.poll(() => isExpanded("closed/inner/")).toBe("true")
  rowOf("a.md")!.click()
  await expect.element(state).toHaveTextContent("closed/inner closed - a.md")
  expect(onFileClick).toHaveBeenCalledExactlyOnceWith({
    path: "a.md",
    isDouble: false,
    position: 1
  })
  // Closing removes just this folder from the list. The inner one stays in it, and would be open
  // again next time.
  rowOf("closed/")!.click()
  await expect.element(state).toHaveTextContent("closed/inner - closed")
})

/**
 * Made outside the components, because `use` needs the same promise each time React tries the
 * render again.
 */
const answer = Promise.withResolvers<string>()
const Answer = () => use(answer.promise)

/**
 * The tree shares its boundary with the answer. When that suspends, React hides the tree too and
 * ends its layout effects, then starts them again once the answer is there.
 */
function TreeBesideAnswer() {
  const [isAsked, setIsAsked] = useState(false)
  return (
    <Suspense fallback={<p>Waiting</p>}>
      <button onClick={() => setIsAsked(true)}>Ask</button>
      <SivoFileTree label="Files" entries={files} />
      <p>{isAsked && <Answer />}</p>
    </Suspense>
  )
}

it("draws one tree again after something beside it has made the view wait", async () => {
  await mount(<TreeBesideAnswer />)
  await page.getByRole("button", { name: "Ask" }).click()
  await expect.element(page.getByText("Waiting")).toBeVisible()
  // Resolved only after the fallback was seen, otherwise the view might never have waited.
  answer.resolve("Answered")
  await expect.element(page.getByText("Answered")).toBeVisible()
  expect(document.querySelectorAll("file-tree-container")).toHaveLength(1)
})
