/*
 * Checks in a real browser where a conversation stands while messages grow, shrink or arrive, and
 * after the reader scrolls, presses keys, selects or asks. Positions from topOf and bottomOf are
 * compared with the viewport's height, with its inset or with an earlier measurement. Where a jump
 * in between would matter too, the change runs inside of watch, and the whole list of values it
 * gives is compared. Elsewhere settle is awaited where a change has to be through before the next
 * step.
 */
import { expect, it, onTestFinished } from "vitest"
import { page, userEvent } from "vitest/browser"
import {
  openConversation,
  someMessages,
  type OpenConversation
} from "./fixtures/openConversation.tsx"

/** Asks a question of 60 pixels, with an answer of 40 to begin with. */
async function ask(chat: OpenConversation): Promise<void> {
  // Items, exchange and request key come in one update, as the new request key is what sends the
  // view to the latest exchange. It can run once in a conversation: a second call would repeat the
  // keys of question and answer.
  chat.set({
    items: [...chat.items, { key: "question", heights: [60] }, { key: "answer", heights: [40] }],
    activeExchange: { itemKey: "question", isGenerating: true },
    requestKey: "question"
  })
  await chat.settle()
}

it("opens at the end and stays there while messages get their true sizes", async () => {
  const chat = await openConversation()
  // At the end of the conversation, the bottom of the last block is as far down as the viewport is
  // high.
  expect(chat.bottomOf("message 59 1")).toBe(chat.viewport.clientHeight)
  expect(
    await chat.watch(
      () => chat.bottomOf("message 59 1"),
      () => {}
    )
  ).toHaveLength(1)
})

it("puts a question at the top, lets its answer grow below and then follows the answer's end", async () => {
  const chat = await openConversation()
  // The reader is away from the end first, so that the question has to bring the view back.
  await chat.wheel(-900)
  await ask(chat)
  const questionTop = chat.topOf("question 0")
  expect(questionTop).toBe(chat.inset)

  // Question and answer take 60 + 40 + 200 = 300 pixels by now, and the question must not have
  // moved for it.
  const whileItFits = await chat.watch(
    () => chat.topOf("question 0"),
    () => chat.draw("answer", [40, 200])
  )
  expect(whileItFits).toEqual([questionTop])

  const onwards = await chat.watch(
    () => chat.viewport.scrollTop,
    async () => {
      for (const height of [300, 500, 700]) {
        chat.draw("answer", [40, 200, height])
        await chat.settle()
      }
    }
  )
  // Following only goes down: a single step back would make the list differ from its sorted copy.
  expect(onwards).toEqual(onwards.toSorted((a, b) => a - b))
  expect(chat.bottomOf("answer 2")).toBe(chat.viewport.clientHeight)
})

it("shows whoever comes back the place where they were, and the end to those who had read it", async () => {
  // The shared reading key is what ties the three conversations together: each one opens where the
  // one before it was left.
  const before = await openConversation({ readingKey: "chat" })
  await before.wheel(-900)
  const block = before.firstBlock
  const top = before.topOf(block)
  before.leave()

  const back = await openConversation({ readingKey: "chat" })
  await back.settle()
  expect(back.topOf(block)).toBe(top)
  // Leaving from the end must be kept as the end, which the third conversation then shows.
  await back.press("{End}")
  back.leave()

  const last = await openConversation({ readingKey: "chat" })
  expect(last.bottomOf("message 59 1")).toBe(last.viewport.clientHeight)
})

/**
 * Each of these happens while the reader has scrolled up from an answer that is still being
 * written, so none may move what they read.
 */
const situations: Readonly<Record<string, (chat: OpenConversation) => void>> = {
  "a chunk arrives": (chat) => chat.draw("answer", [40, 900]),
  "the answer loses its end": (chat) => chat.draw("answer", [20]),
  "a picture arrives further up": (chat) => chat.draw("message 50", [400, 300]),
  "a picture arrives that the view begins with": (chat) =>
    chat.draw(chat.cutBlock.slice(0, -2), [400, 300]),
  "everything further up shrinks": (chat) => {
    for (let index = 48; index < 54; index++) chat.draw(`message ${index}`, [10])
  },
  "another question is asked elsewhere": (chat) =>
    chat.set({
      items: [...chat.items, ...someMessages(2, 60)],
      activeExchange: { itemKey: "message 60", isGenerating: true }
    }),
  "the window becomes higher": (chat) => chat.resize({ height: 700 }),
  "the window becomes lower": (chat) => chat.resize({ height: 200 }),
  "the window becomes narrower": (chat) => chat.resize({ width: 400 }),
  "older messages come": (chat) => chat.set({ items: [...someMessages(40, -40), ...chat.items] })
}

it.each(Object.keys(situations))("leaves a reader where they are when %s", async (name) => {
  const chat = await openConversation()
  await ask(chat)
  await chat.wheel(-330)
  // The block is picked before the change, because another one may be the first in view
  // afterwards.
  const block = chat.firstBlock
  const top = chat.topOf(block)
  expect(
    await chat.watch(
      () => chat.topOf(block),
      () => situations[name]!(chat)
    )
  ).toEqual([top])
})

it.each([
  { when: "it was there before", isThere: true },
  { when: "it comes first, and is as high as its place", isThere: false }
])("holds what can be read while messages around it get their content: $when", async (row) => {
  // Of messages 48 to 57 all are awaited in the second row, and all but message 50 in the first.
  const awaited = someMessages(10, 48).map(({ key }) => ({
    key,
    heights: [90],
    isAwaited: !row.isThere || key !== "message 50"
  }))
  const chat = await openConversation({ items: [...someMessages(48), ...awaited] })
  // Puts message 50 at 150 pixels below the top: if it stands at 500, the wheel turns by 350.
  await chat.wheel(chat.topOf("message 50 0") - 150)
  const top = chat.topOf("message 50 0")
  // It comes after the measurement and is as high as its place, 90 pixels, so the measured top
  // must still hold.
  if (!row.isThere) chat.draw("message 50", [90])
  const seen = await chat.watch(
    () => chat.topOf("message 50 0"),
    async () => {
      // Above and below in turn, and higher than the 90 pixels they had: message 49 gets 179 + 20
      // = 199.
      for (const index of [49, 51, 48, 52]) {
        chat.draw(`message ${index}`, [130 + index, 20])
        await chat.settle()
      }
    }
  )
  expect(seen).toEqual([top])
})

it.each([
  ["the wheel", (chat: OpenConversation) => chat.wheel(-40)],
  ["a key", (chat: OpenConversation) => chat.press("{ArrowUp}")],
  ["a selection", () => userEvent.tripleClick(page.getByText("answer 1"))]
])(
  "stands still after %s, says that there is more, and follows again at the end",
  async (_, act) => {
    const chat = await openConversation()
    await ask(chat)
    chat.draw("answer", [40, 600])
    await chat.settle()
    await act(chat)
    // Read after the act, since the wheel and the key move the view themselves. From here on, the
    // growing answer must not.
    const { scrollTop } = chat.viewport
    expect(
      await chat.watch(
        () => chat.viewport.scrollTop,
        () => chat.draw("answer", [40, 900])
      )
    ).toEqual([scrollTop])

    await userEvent.click(page.getByRole("button", { name: "More below" }))
    await chat.settle()
    expect(chat.bottomOf("answer 1")).toBe(chat.viewport.clientHeight)
    expect(page.getByRole("button", { name: "More below" }).query()).toBeNull()
    // Standing at the end once is not yet following, so the answer grows again to tell the two
    // apart.
    chat.draw("answer", [40, 1000])
    await chat.settle()
    expect(chat.bottomOf("answer 1")).toBe(chat.viewport.clientHeight)
  }
)

it("turns its pages from a field beside it", async () => {
  const chat = await openConversation()
  const field = document.createElement("textarea")
  document.body.append(field)
  onTestFinished(() => field.remove())
  // The keys go to a field outside of the conversation, which has to turn its pages all the same.
  field.focus()
  const top = chat.topOf("message 59 1")
  await userEvent.keyboard("{PageUp}")
  await chat.settle()
  // Sizes that were only estimated take a part of the way.
  expect(chat.topOf("message 59 1") - top).toBeGreaterThan(chat.viewport.clientHeight / 2)
  await userEvent.keyboard("{PageDown}")
  await chat.settle()
  // With 0 digits, a difference of less than half a pixel passes.
  expect(chat.topOf("message 59 1")).toBeCloseTo(top, 0)
})

const selectAll = () => userEvent.keyboard("{ControlOrMeta>}a{/ControlOrMeta}")

/** The first and the last line of what is selected. */
function selectedEnds(): readonly (string | undefined)[] {
  // Blocks are separated by line breaks. Without the trim, those at the borders would give empty
  // lines as the ends.
  const lines = getSelection()!.toString().trim().split("\n")
  return [lines[0], lines.at(-1)]
}

it("selects all of the conversation, or of the panel that has the focus, and nothing around them", async () => {
  const chat = await openConversation()
  const panel = document.createElement("aside")
  panel.innerHTML = "<p>First</p><button>Beside</button>"
  document.body.append(panel)
  onTestFinished(() => panel.remove())
  // The click brings the reader into the conversation, so that selecting all is about it and not
  // about the panel.
  await userEvent.click(page.getByText("message 59 1"))
  const top = chat.topOf("message 59 1")
  await selectAll()
  // It is rendered when somebody scrolls there, or wants all of it.
  await expect.poll(selectedEnds).toEqual(["message 0 0", "message 59 1"])
  // Rendering the messages further up adds height above the last one, which must stay in its place
  // nevertheless.
  expect(chat.topOf("message 59 1")).toBe(top)
  await userEvent.click(page.getByRole("button", { name: "Beside" }))
  await selectAll()
  // No poll is needed here, as all of the panel is on the page already.
  expect(selectedEnds()).toEqual(["First", "Beside"])
})

it.each([
  ["the wheel", (chat: OpenConversation) => chat.wheel(2000)],
  ["End", (chat: OpenConversation) => chat.press("{End}")],
  ["Space", async (chat: OpenConversation) => chat.press("    ")]
])("follows again after %s has reached the end", async (_, act) => {
  const chat = await openConversation()
  await ask(chat)
  chat.draw("answer", [40, 600])
  await chat.settle()
  // This leaves the end and stops the following, which each of the ways back has to turn on again.
  await chat.wheel(-500)
  await act(chat)
  chat.draw("answer", [40, 800])
  await chat.settle()
  expect(chat.bottomOf("answer 1")).toBe(chat.viewport.clientHeight)
})

it("holds a followed answer that shrinks, until it has grown again", async () => {
  const chat = await openConversation()
  await ask(chat)
  chat.draw("answer", [40, 600])
  await chat.settle()
  const { scrollTop } = chat.viewport
  const held = await chat.watch(
    () => chat.viewport.scrollTop,
    async () => {
      // At 480 the answer is 120 pixels shorter than before. Unless that room is held, there is
      // less to scroll and the view is pulled up.
      for (const height of [480, 520, 600]) {
        chat.draw("answer", [40, height])
        await chat.settle()
      }
    }
  )
  expect(held).toEqual([scrollTop])
  chat.draw("answer", [40, 640])
  await chat.settle()
  // Only what goes beyond the 600 pixels reached before moves the view: 640 - 600 = 40.
  expect(chat.viewport.scrollTop).toBe(scrollTop + 40)
})

it("shows an edited question at the top when its long answer goes", async () => {
  const chat = await openConversation()
  await ask(chat)
  chat.draw("answer", [40, 1600])
  await chat.settle()
  // The question keeps its key and stays the active exchange, so it is the request key that tells
  // of something new being asked.
  chat.set({
    items: [...chat.items.slice(0, -1), { key: "answer", heights: [40] }],
    requestKey: "edited question"
  })
  await chat.settle()
  expect(chat.topOf("question 0")).toBe(chat.inset)
})

it("shows what is not rendered and then asks for what is not loaded, without a jump", async () => {
  let first = 0
  const requests: PromiseWithResolvers<void>[] = []
  // The test settles these promises itself, and so decides when a request is under way, fails or
  // succeeds.
  const load = () => {
    requests.push(Promise.withResolvers())
    return requests.at(-1)!.promise
  }
  const chat = await openConversation({
    items: someMessages(40),
    earlierHistory: { status: "available", load }
  })
  await chat.press("{Home}")
  // The first press only renders what is loaded already. Nothing may be requested for it.
  expect([chat.keys[0], requests.length]).toEqual(["message 0", 0])
  await chat.press("{Home}")
  await chat.wheel(-100)
  // Two more moves at the top make one request, because the first is still pending.
  expect(requests.length).toBe(1)

  requests[0]!.reject(new Error("No network"))
  await chat.settle()
  await chat.wheel(-100)
  // A failed request must not block the next: scrolling up asks again.
  expect(requests.length).toBe(2)

  const block = chat.firstBlock
  const top = chat.topOf(block)
  const seen = await chat.watch(
    () => chat.topOf(block),
    () => {
      // Messages -40 to -1 are put in before the request is resolved, and the block being read
      // must not move at either step.
      first -= 40
      chat.set({ items: [...someMessages(40, first), ...chat.items] })
      requests[1]!.resolve()
    }
  )
  expect(seen).toEqual([top])
  expect(chat.keys[0]).toBe("message -40")
})

it("renders only a part of a very long conversation, and leads back to its end", async () => {
  const chat = await openConversation({ items: someMessages(300) })
  while (chat.keys[0] !== "message 0") await chat.press("{Home}")
  // Counted after the whole way up: with message 0 rendered, at least 180 of the 300 must be left
  // out.
  expect(chat.keys.length).toBeLessThanOrEqual(120)
  await chat.press("{Home}")
  expect(chat.topOf("message 0 0")).toBe(chat.inset)
  await chat.press("{End}")
  expect(chat.bottomOf("message 299 1")).toBe(chat.viewport.clientHeight)
})

it("keeps a message that is being edited, however far away", async () => {
  // The field has no value from React, so its text lives in the element alone and would be lost if
  // that were removed and rendered anew.
  const edited = { key: "edited", heights: [], children: <textarea aria-label="Your message" /> }
  const chat = await openConversation({ items: [...someMessages(200), edited] })
  await userEvent.fill(page.getByRole("textbox"), "Half a sentence")
  while (chat.keys[0] !== "message 0") await chat.press("{Home}")
  await expect.element(page.getByRole("textbox")).toHaveValue("Half a sentence")
})

it("lets what is opened at the end of an answer grow below the pointer", async () => {
  const steps = (
    <details>
      <summary>Steps</summary>
      <p style={{ height: 2000 }} />
    </details>
  )
  const chat = await openConversation()
  await ask(chat)
  chat.set({
    items: [...chat.items.slice(0, -1), { key: "answer", heights: [300], children: steps }]
  })
  await chat.settle()
  const summary = page.getByText("Steps")
  // The answer is still being written and would be followed at its end. Opening 2000 pixels there
  // must not push the summary away from the pointer.
  const seen = await chat.watch(
    () => summary.element().getBoundingClientRect().top,
    () => userEvent.click(summary)
  )
  expect(seen).toHaveLength(1)
})

it("shows an item that a link has led to, with room for what follows", async () => {
  const chat = await openConversation({
    items: someMessages(300),
    placement: { itemKey: "message 20" }
  })
  expect(chat.topOf("message 20 0")).toBe(chat.inset)
  // This is 250 messages further on, so a changed placement has to work for a distant item as well
  // as the first one did.
  chat.set({ placement: { itemKey: "message 270" } })
  await chat.settle()
  expect(chat.topOf("message 270 0")).toBe(chat.inset)
  await chat.press("{End}")
  expect(chat.bottomOf("message 299 1")).toBe(chat.viewport.clientHeight)
})

it("keeps what stands after an answer out of view while that grows, unless the reader goes there", async () => {
  const contentEndSlot = <p data-block="end" style={{ height: 80 }} />
  const chat = await openConversation({ contentEndSlot })
  const { clientHeight } = chat.viewport
  await ask(chat)
  // The slot begins at the lower edge of the viewport or below it, so nothing of it shows beside
  // the short answer.
  expect(chat.topOf("end")).toBeGreaterThanOrEqual(clientHeight)
  chat.draw("answer", [40, 600])
  await chat.settle()
  expect(chat.bottomOf("answer 1")).toBe(clientHeight)

  // Scrolling on past the answer brings the reader to the slot, and from then on its bottom is
  // what stays in view.
  await chat.wheel(500)
  await chat.wheel(500)
  const seen = await chat.watch(
    () => chat.bottomOf("end"),
    () => chat.draw("answer", [40, 900])
  )
  expect(seen).toEqual([clientHeight])

  await chat.press("{End}")
  chat.draw("answer", [40, 1000])
  // The gap above the slot depends on generating and goes away now, while the answer has also
  // grown. The end must hold through both.
  chat.set({ activeExchange: { itemKey: "question", isGenerating: false } })
  await chat.settle()
  expect(chat.bottomOf("end")).toBe(clientHeight)
})

it("shows who has the focus to those who move it with keys", async () => {
  const chat = await openConversation({ renderFloatingSlot: () => <button>Next</button> })
  const hasRing = () => getComputedStyle(chat.viewport).outlineStyle !== "none"
  const dialog = document.body.appendChild(document.createElement("dialog"))
  onTestFinished(() => dialog.remove())
  await userEvent.click(page.getByText("message 59 0"))
  expect([document.activeElement === chat.viewport, hasRing()]).toEqual([true, false])

  // Closing the dialog gives the focus back to the viewport. A key was pressed for it, but not to
  // move the focus, so no ring may appear.
  dialog.showModal()
  await userEvent.keyboard("{Escape}")
  expect([document.activeElement === chat.viewport, hasRing()]).toEqual([true, false])

  // Tab leaves the viewport and Shift+Tab returns to it, so this time the focus does come by keys.
  await userEvent.tab()
  await userEvent.tab({ shift: true })
  expect([document.activeElement === chat.viewport, hasRing()]).toEqual([true, true])
})

it("opens at the end also when the last exchange is short, and keeps the question's place afterwards", async () => {
  // This exchange was there at opening and is not put at the top, unlike the question asked below.
  const chat = await openConversation({
    activeExchange: { itemKey: "message 58", isGenerating: false }
  })
  expect(chat.bottomOf("message 59 1")).toBe(chat.viewport.clientHeight)
  await ask(chat)
  // The exchange has only 60 + 40 = 100 pixels. The room below it has to stay when the writing
  // ends, or the question would sink.
  chat.set({ activeExchange: { itemKey: "question", isGenerating: false } })
  await chat.settle()
  expect(chat.topOf("question 0")).toBe(chat.inset)
})
