/*
 * Drives the document panel beside a chat in a browser, against a service that lives in memory. A
 * typical test makes records, has Documents answer for them, mounts a chat with a button for each,
 * and then types, selects and presses like a person. It checks the page, the records in Documents
 * or the texts kept on this machine. The query client and the kept texts are shared between tests,
 * so each test uses a chatId of its own.
 */
import { expect, it, vi } from "vitest"
import { page, userEvent } from "vitest/browser"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { aCanvas } from "#shared/records/canvas/fixtures/aCanvas.ts"
import { VISIBILITIES, type ContentChunk } from "#shared/records/chat/index.ts"
import type { CanvasUpdate, NewCanvas } from "#shared/service/canva.ts"
import { mount } from "../../base/design-system/gallery/mount.tsx"
import { getCustomEmojiCatalogQueryKey } from "../../parts/markdown/index.ts"
import { aClientEnv } from "../../service/account/examples/aClientEnv.ts"
import { answerService } from "../../service/account/examples/answerService.ts"
import { aSession } from "../../service/account/examples/aSession.ts"
import { procedureUtils, queryClient } from "../../service/query/index.ts"
import { useCanvaContext } from "../open-canvas/index.ts"
import { getCanvaDraft } from "./drafts/canvaDrafts.ts"
import { findKeptPlaces, keptCanvases } from "./drafts/keptCanvases.ts"
import { ExampleChat, type ExampleChatProps } from "./examples/ExampleChat.tsx"

/**
 * Opened for the same session that Documents answers with, so the tests see what the panel keeps
 * and can leave texts for it to find.
 */
const texts = keptCanvases(aSession())
const listKept = (chatId: string) => findKeptPlaces(texts, chatId)
const report = (fields: Partial<CanvasRecord> = {}) =>
  aCanvas({ content: "# Cheese\n\nMilk came late.\n", ...fields })

/** The documents of one chat in the service, and whether it takes changes. */
class Documents {
  items: readonly CanvasRecord[]
  refusal: Error | null = null
  /**
   * Moves on by 1000 ms with each write, so two writes never bear the same contentUpdatedAt, and a
   * change shows even when the version number stays.
   */
  #now = Date.parse("2026-06-01")

  constructor(...items: readonly CanvasRecord[]) {
    this.items = items
  }

  /**
   * Has to be called before the chat is mounted. The handlers read items when they are called, so
   * a later write shows in the next answer.
   */
  serve(): this {
    answerService({
      "user.session": () => aSession(),
      "client.env": () => aClientEnv(),
      "canva.all": () => ({ items: this.items }),
      "canva.create": ({ parentId, parentVersion, ...change }: NewCanvas) => {
        const parent = this.items.find(({ version }) => version === parentVersion)!
        // A correction is always version 2 here, so a chat in these tests can hold one correction.
        // The parent fills in what the change does not name, and the change is spread last.
        const own = { role: "user", version: 2, order: 1.5, parentId, parentVersion } as const
        return this.write({ ...parent, ...own, ...change })
      },
      "canva.update": ({ version, ...change }: CanvasUpdate) =>
        this.write({ ...this.items.find((item) => item.version === version)!, ...change })
    })
    return this
  }

  write(canvas: CanvasRecord): CanvasRecord {
    // Thrown before items is touched: a refused save leaves the documents as they were. It also
    // hits a test that calls write itself.
    if (this.refusal) throw this.refusal
    const written = { ...canvas, contentUpdatedAt: new Date((this.#now += 1000)) }
    // A record with the same version is replaced, any other is kept. The written one goes to the
    // end, so after version 1 is corrected the list reads 1, 2.
    const others = this.items.filter(({ version }) => version !== canvas.version)
    this.items = [...others, written]
    return written
  }

  readonly texts = () => this.items.map(({ version, content }) => `${version} ${content}`)
}

type Openable = Readonly<Record<string, CanvasRecord>>

interface ChatProps extends Pick<ExampleChatProps, "chatId" | "conversation"> {
  /** What can be opened, by the name of its button. */
  readonly documents?: Openable
}

const nothing = {}

const Chat = ({ documents = nothing, ...chat }: ChatProps) => (
  <ExampleChat {...chat}>
    <Openers documents={documents} />
  </ExampleChat>
)

function Openers({ documents }: { readonly documents: Openable }) {
  // The quote that the composer would send is printed, so that quote() can read it from the page.
  const { setOpenCanva, visibleQuote } = useCanvaContext()
  return (
    <>
      {Object.entries(documents).map(([name, canva]) => (
        <button key={name} onClick={() => setOpenCanva(canva)}>
          {name}
        </button>
      ))}
      {visibleQuote && <pre data-testid="quote">{visibleQuote.content}</pre>}
    </>
  )
}

const press = (name: string) => userEvent.click(page.getByRole("button", { name, exact: true }))
const editor = () => page.getByRole("textbox", { name: "The year at the dairy" })
/**
 * Exact, because a loose match ignores case and takes parts of a text: "Saved" would then already
 * be found in "Not saved yet".
 */
const shows = (text: string) => expect.element(page.getByText(text, { exact: true })).toBeVisible()

/**
 * Needs a document with the line "Milk came late.": the click puts the caret into it, and End
 * moves it behind the last word.
 */
async function typeAtTheEnd(text: string): Promise<void> {
  await userEvent.click(page.getByText("Milk came late."))
  await userEvent.keyboard(`{End}${text}`)
}

it("makes the first correction a version of its own while its writer types on", async () => {
  const first = report({ chatId: "typed" })
  const documents = new Documents(first).serve()
  await mount(<Chat chatId="typed" documents={{ Report: first }} />)
  await press("Report")
  await typeAtTheEnd(" Twice.")
  // Waits until the first save has made version 2. What is typed next must go into that version,
  // which is why two records are expected at the end and not three.
  await shows("2 of 2")
  await userEvent.keyboard(" Or more.")
  await expect
    .poll(documents.texts)
    .toEqual([`1 ${first.content}`, "2 # Cheese\n\nMilk came late. Twice. Or more.\n"])

  await press("Previous version")
  await shows("You have corrected this version")
  // Version 1 has a correction now, so it can be read but no longer typed in.
  await expect.element(editor()).toHaveAttribute("aria-readonly", "true")
  await shows("Milk came late.")
  await press("Next version")
  await shows("Milk came late. Twice. Or more.")
})

it("keeps on this machine what the service does not take, and saves it with the next chance", async () => {
  const first = report({ chatId: "refused" })
  const documents = new Documents(first).serve()
  // Set before anything is typed, so that the very first save fails.
  documents.refusal = new Error("No")
  const close = await mount(<Chat chatId="refused" documents={{ Report: first }} />)
  await press("Report")
  await typeAtTheEnd(" Twice.")
  await shows("Not saved yet")
  // A kept text is found by its chat, its document and the version it was written on.
  await expect.poll(() => listKept("refused")).toEqual([["refused", "report", 1]])
  const tryAgain = page.getByRole("button", { name: "Try again" })
  await expect.element(tryAgain).toBeVisible()
  // Fetched while the service still refuses, so that nothing has to be awaited between lifting the
  // refusal and the click.
  const button = tryAgain.element() as HTMLElement
  documents.refusal = null
  // At once: a moment later it tries again by itself, and the button is gone.
  button.click()
  await shows("Saved")
  await expect.poll(() => listKept("refused")).toEqual([])
  close()
})

it("keeps nothing of a temporary chat on this machine", async () => {
  const first = report({ chatId: "temporary" })
  const documents = new Documents(first).serve()
  documents.refusal = new Error("No")
  // Just enough of a conversation for the panel: one incognito message makes the chat a temporary
  // one.
  const conversation = {
    messages: [{ visibility: VISIBILITIES.INCOGNITO }],
    subscribe: () => () => {},
    getState: () => ({})
  }
  await mount(<Chat chatId="temporary" documents={{ Report: first }} conversation={conversation} />)
  await press("Report")
  await typeAtTheEnd(" Twice.")
  await shows("Not saved yet")
  // Checked after the failed save has shown, the point at which an ordinary chat keeps its text.
  // An empty list before that would prove nothing.
  expect(await listKept("temporary")).toEqual([])
  // It tries again by itself.
  documents.refusal = null
  await shows("Saved")
})

it("saves with the chat what the last run of the app could not", async () => {
  const first = report({ chatId: "killed" })
  const documents = new Documents(first).serve()
  // Names the state that the kept text was written on: the version, an @ and the time of the
  // content in milliseconds.
  const versionId = `1@${first.contentUpdatedAt.getTime()}`
  const name = JSON.stringify(["killed", "report", 1])
  texts.write(name, { content: "Mine", versionId, sent: [] })
  await mount(<Chat chatId="killed" documents={{ Report: first }} />)
  // Nothing has been opened yet: mounting the chat is enough to save the kept text as version 2.
  await expect.poll(documents.texts).toEqual([`1 ${first.content}`, "2 Mine"])
  // Pressed before that was known.
  await press("Report")
  // The button still hands over version 1, and the panel has to lead on to the correction by
  // itself.
  await shows("2 of 2")
  await shows("Mine")
})

/**
 * A spreadsheet keeps its content as base64 in a folder of files, so a change to it does not show
 * in the record's own content field.
 */
const workbook = (content: string) => ({
  kind: "spreadsheet",
  entryPoint: "a.xlsx",
  files: { "a.xlsx": { content, encoding: "base64" as const } }
})
/**
 * Fails any save that goes out. The draft has to notice the other change before it calls one of
 * these.
 */
const writeOver = () => Promise.reject(new Error("It was written over"))

it.each([
  {
    type: "spreadsheet",
    before: { folder: workbook("AAAA") },
    after: { folder: workbook("BBBB") }
  },
  { type: "text/markdown", before: { content: "AAAA" }, after: { content: "BBBB" } }
])("writes over no $type that another machine has changed", async ({ type, before, after }) => {
  const chatId = `machines ${type}`
  const first = aCanvas({ type, chatId, ...before })
  const documents = new Documents(first).serve()
  // Fills the cache with the first state and keeps it fresh without end. The later write does not
  // reach it, so the draft can learn of "BBBB" just by asking the service again.
  await queryClient.fetchQuery(
    procedureUtils.canva.all.queryOptions({ chatId }, { staleTime: Infinity })
  )
  const saves = { create: writeOver, update: writeOver }
  const draft = getCanvaDraft(first, { saves, texts: null })
  documents.write({ ...first, ...after })
  draft.change("CCCC")
  expect(await draft.flush()).toBe(false)
  // The conflict status tells this apart from a save that was sent and failed. The other content
  // is given as plain text for both types, also where it came out of a folder.
  expect(draft.getState()).toMatchObject({ status: "conflict", other: { content: "BBBB" } })
})

it("asks before it writes over what was changed elsewhere", async () => {
  // Already a correction by the user, so typing updates version 2 in place and makes no new
  // version.
  const own = report({ chatId: "two", version: 2, role: "user" })
  const documents = new Documents(own).serve()
  await mount(<Chat chatId="two" documents={{ Report: own }} />)
  await press("Report")
  documents.refusal = new Error("No")
  await typeAtTheEnd(" Here.")
  await shows("Not saved yet")
  // Lifted first, as write would throw it here too. No await stands between this and setQueryData,
  // so the panel cannot try its save again in between.
  documents.refusal = null
  const theirs = documents.write({ ...own, content: "There.\n" })
  // Puts the other text into the cache, as a fresh answer of the service would, so the panel hears
  // of it while its own text is unsaved.
  queryClient.setQueryData(procedureUtils.canva.all.queryKey({ chatId: "two" }), {
    items: [theirs]
  })
  await shows("This document was changed elsewhere while you wrote")
  // The warning alone must write nothing; the text of the other side stays until "Keep mine" is
  // pressed.
  expect(documents.texts()).toEqual(["2 There.\n"])
  await press("Keep mine")
  await expect.poll(documents.texts).toEqual(["2 # Cheese\n\nMilk came late. Here.\n"])
})

it("looks what another window has saved before it saves", async () => {
  const own = report({ chatId: "beside", version: 2, role: "user" })
  const documents = new Documents(own).serve()
  // The browser holds a lock until the promise of its callback settles, so "window other" stands
  // for a second open window until close is called.
  const { promise: isClosed, resolve: close } = Promise.withResolvers<void>()
  const closed = navigator.locks.request("window other", () => isClosed)
  await mount(<Chat chatId="beside" documents={{ Report: own }} />)
  await press("Report")
  await shows("Milk came late.")
  // A moment ago: this window has not heard of it.
  documents.write({ ...own, content: "There.\n" })
  await typeAtTheEnd(" Here.")
  await shows("This document was changed elsewhere while you wrote")
  expect(documents.texts()).toEqual(["2 There.\n"])
  // Frees the lock and waits until it is gone, so that later tests do not find a second window.
  close()
  await closed
})

it("shows the workspace's emojis, and saves them as they were written", async () => {
  const first = report({ chatId: "emojis", content: "By :boat:\n\nMilk came late.\n" })
  const documents = new Documents(first).serve()
  const boat = { asset: "boat.svg", description: "A boat", tags: [], aliasOf: null }
  const emojis = getCustomEmojiCatalogQueryKey(aSession().workspace.id)
  // Written straight into the cache under the session's workspace, since Documents has no answer
  // for the emojis.
  queryClient.setQueryData(emojis, { emojis: { boat } })
  await mount(<Chat chatId="emojis" documents={{ Report: first }} />)
  await press("Report")
  // Its picture or, as no service has it here, its name in the picture's place.
  await expect
    .poll(() => editor().element().querySelector("[data-custom-emoji=boat]"))
    .not.toBeNull()
  await typeAtTheEnd(" Twice.")
  // Index 1 is the correction, after the untouched original. The emoji must come back as :boat:
  // and not as the picture that the editor shows.
  await expect.poll(() => documents.texts()[1]).toBe("2 By :boat:\n\nMilk came late. Twice.\n")
})

it("says why nothing can be typed, and lets people ask about the text all the same", async () => {
  const closed = report({ chatId: "closed", readonly: true })
  new Documents(closed).serve()
  await mount(<Chat chatId="closed" documents={{ Report: closed }} />)
  await press("Report")
  await shows("Read only")
  // Three clicks select the whole paragraph, which works in a text that cannot be edited too.
  await userEvent.tripleClick(page.getByText("Milk came late."))
  await press("Ask about it")
  // The offer goes away once it has been taken.
  await expect.element(page.getByText("Ask about it")).not.toBeInTheDocument()
})

it("asks about selected code", async () => {
  const code = aCanvas({ chatId: "code asked", type: "code", content: "begin" })
  new Documents(code).serve()
  await mount(<Chat chatId="code asked" documents={{ Open: code }} />)
  await press("Open")
  await userEvent.dblClick(page.getByText("begin"))
  await press("Ask about it")
  await expect.element(page.getByText("Ask about it")).not.toBeInTheDocument()
})

it.each([
  { what: "program", type: "code", line: "begin\n" },
  { what: "text", type: "text/markdown", line: "begin\n\n" }
])("offers it in sight when all of a long $what is selected", async ({ what, type, line }) => {
  const chatId = `long ${what}`
  const long = aCanvas({ chatId, type, content: line.repeat(200) })
  new Documents(long).serve()
  await mount(<Chat chatId={chatId} documents={{ Open: long }} />)
  await press("Open")
  await userEvent.click(page.getByText("begin", { exact: true }).first())
  // With Control held, End jumps to the last line and A selects everything, so the selection
  // starts far above what is in sight.
  await userEvent.keyboard("{Control>}{End}a{/Control}")
  const ask = page.getByRole("button", { name: "Ask about it" })
  // A ratio of 1 means that the whole button is in view, not just an edge of it.
  await expect.element(ask).toBeInViewport({ ratio: 1 })
})

it("asks about a table that can only be read", async () => {
  const content = "Cheese,Wheels\nBrie,12\n"
  const table = aCanvas({ chatId: "table read", type: "table", content, readonly: true })
  new Documents(table).serve()
  await mount(<Chat chatId="table read" documents={{ Open: table }} />)
  await press("Open")
  await userEvent.tripleClick(page.getByText("Brie"))
  await press("Ask about it")
  expect(quote()).toBe("Brie")
})

it("copies a table with its columns, however it is written", async () => {
  // Written as a Markdown table, while other tests use commas. The copy must come out the same
  // way, and the comma in "Brie, young" forces quotes around that cell in the plain text.
  const content = "| Cheese | Wheels |\n| --- | --- |\n| Brie, young | 12 |\n"
  const table = aCanvas({ chatId: "table copied", type: "table", content })
  new Documents(table).serve()
  await mount(<Chat chatId="table copied" documents={{ Open: table }} />)
  await press("Open")
  await expect.element(page.getByText("Brie, young")).toBeVisible()
  const written: ClipboardItem[] = []
  // Catches the items instead of writing to the real clipboard, so both formats can be read back.
  vi.spyOn(navigator.clipboard, "write").mockImplementation(async (items) => {
    written.push(...items)
  })
  await userEvent.click(page.getByRole("toolbar").getByRole("button", { name: "Copy" }))
  await expect.poll(() => written.length).toBe(1)
  const read = async (type: string) => (await written[0]!.getType(type)).text()
  expect(await read("text/plain")).toContain('Cheese,Wheels\n"Brie, young",12')
  expect(await read("text/html")).toContain("<td>Brie, young</td>")
})

const quote = () => page.getByTestId("quote").element().textContent
const hasFocus = (name: string) => expect.element(page.getByRole("button", { name })).toHaveFocus()

it("asks about selected code in a file of a project, by keys alone", async () => {
  const project = aCanvas({ chatId: "project asked", type: "react", content: "begin" })
  new Documents(project).serve()
  await mount(<Chat chatId="project asked" documents={{ Open: project }} />)
  await press("Open")
  await userEvent.click(page.getByText("Code", { exact: true }))
  await userEvent.click(page.getByText("begin"))
  // End and then Shift with Home select the line backwards, without the mouse.
  await userEvent.keyboard("{End}{Shift>}{Home}{/Shift}")
  await expect.element(page.getByRole("toolbar", { name: "What is selected" })).toBeVisible()
  // Until then a tab indents.
  await userEvent.keyboard("{Control>}m{/Control}{Tab}")
  await hasFocus("Ask about it")
  await userEvent.keyboard("{Enter}")
  expect(quote()).toBe("begin")
  await expect.element(page.getByText("Ask about it")).not.toBeInTheDocument()
  // The same keys again, to give Tab back its indenting.
  await userEvent.keyboard("{Control>}m{/Control}")
})

it("asks about selected rows of a table, by keys alone", async () => {
  const content = 'Cheese,Wheels\n"Brie, young",12\nGouda,3\nFeta,5\n'
  const table = aCanvas({ chatId: "table asked", type: "table", content })
  new Documents(table).serve()
  await mount(<Chat chatId="table asked" documents={{ Open: table }} />)
  await press("Open")
  await userEvent.click(page.getByText("Brie, young"))
  // Shift and Space select the row of Brie, two steps down pass over Gouda, and Shift and Space
  // add Feta. Tab then leaves the grid for the tools.
  await userEvent.keyboard("{Shift>} {/Shift}{ArrowDown}{ArrowDown}{Shift>} {/Shift}{Tab}")
  await hasFocus("Ask about it")
  await userEvent.tab()
  await hasFocus("Polish")
  await userEvent.tab()
  await hasFocus("Delete 2 rows")
  // One step back from the last tool leads to the grid, not to the tool before it.
  await userEvent.tab({ shift: true })
  await expect.element(page.getByRole("grid")).toHaveFocus()
  await userEvent.keyboard("{Tab}{Enter}")
  // Cells are parted by tabs and rows by line breaks, so the comma in the first cell needs no
  // quotes. Gouda was skipped and must not appear.
  expect(quote()).toBe("Brie, young\t12\nFeta\t5")
  await expect.element(page.getByText("Ask about it")).not.toBeInTheDocument()
})

it("shows what an answer writes, and goes on in the same editor once it is whole", async () => {
  const listeners = new Set<() => void>()
  let chunk: ContentChunk = { type: "draft_canva", draftId: "draft", content: "# Cheese" }
  let isGenerating = true
  const conversation = {
    getState: () => ({ isGenerating }),
    // add returns the set, which is truthy, so the result is the function that ends the
    // subscription; here it does nothing.
    subscribe: (listener: () => void) => listeners.add(listener) && (() => {}),
    // A getter, so that each reading finds the current chunk and not the one from the start.
    get messages() {
      return [{ contentChunks: [chunk] }]
    }
  }
  const whole = report({ chatId: "written" })
  new Documents(whole).serve()
  // Its id is the draftId of the chunk, and its own content is empty, so whatever the editor shows
  // must come from the conversation.
  const draft = { ...whole, id: "draft", version: 0, content: "" }
  await mount(
    <Chat
      chatId="written"
      documents={{ Draft: draft, Report: whole }}
      conversation={conversation}
    />
  )
  await press("Draft")
  await expect.element(editor()).toHaveTextContent("Cheese")
  chunk = { ...chunk, content: "# Cheese\n\nMilk" }
  // The chunk is replaced before the listeners are told, because they read the messages anew when
  // called.
  for (const tell of listeners) tell()
  // The heading and the paragraph are separate blocks, and their texts join without a space.
  await expect.element(editor()).toHaveTextContent("CheeseMilk")
  await expect.element(editor()).toHaveAttribute("aria-readonly", "true")
  // Kept to compare at the end: the finished document must appear in this very element, which a
  // newly mounted editor would replace.
  const element = editor().element()
  // Stopped with one more piece.
  chunk = { ...chunk, content: "# Cheese\n\nMilk came" }
  isGenerating = false
  for (const tell of listeners) tell()
  await expect.element(editor()).toHaveTextContent("CheeseMilk came")
  await shows("Not finished")
  await press("Report")
  await expect.element(editor()).toHaveTextContent("CheeseMilk came late.")
  await expect.element(editor()).toHaveAttribute("aria-readonly", "false")
  expect(editor().element()).toBe(element)
})

it.each([
  { type: "table", content: "Cheese,Wheels\nBrie,12\n", shown: "Brie" },
  { type: "code", content: "```js\nbegin\n```", shown: "begin" },
  {
    type: "presentation",
    content: "",
    files: { type: "zidova", size: 2 ** 30 },
    shown: "Your presentation is ready"
  },
  { type: "spreadsheet", content: "", shown: "Your spreadsheet is ready" },
  { type: "react", content: "start()", isCode: true, shown: "index.js" }
])("opens a document of type $type", async ({ shown, isCode = false, ...fields }) => {
  // shown and isCode were taken out above, so they do not end up in the record. The type doubles
  // as the chatId and keeps the cases apart.
  const canva = aCanvas({ chatId: fields.type, ...fields })
  new Documents(canva).serve()
  await mount(<Chat chatId={fields.type} documents={{ Open: canva }} />)
  await press("Open")
  // A project does not open on its files, so its code has to be chosen first.
  if (isCode) await userEvent.click(page.getByText("Code", { exact: true }))
  await expect.element(page.getByText(shown).first()).toBeVisible()
})
