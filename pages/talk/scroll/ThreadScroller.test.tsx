/*
 * Checks that a conversation read from its middle stays in place while items come, go or change
 * size. The tests open one through `openConversation`, change its items or its placement, and then
 * compare where blocks stand or which keys are there. The situations in the table share one
 * parameterized test, which watches positions during the change, while the other tests wait for
 * `settle` before they measure.
 */
import { expect, it } from "vitest"
import {
  openConversation,
  someMessages,
  type OpenConversation
} from "./fixtures/openConversation.tsx"

const openThread = (props: Parameters<typeof openConversation>[0] = {}) =>
  openConversation({ readingLine: "center", ...props })

/** The block that the middle of the view goes through. */
function middleBlock({ viewport }: OpenConversation): string {
  const { top, height } = viewport.getBoundingClientRect()
  const blocks = [...viewport.querySelectorAll<HTMLElement>("[data-block]")]
  const middle = top + height / 2
  // Takes the first block whose bottom lies below the middle, so a block that ends exactly on it
  // is passed over in favour of the next.
  return blocks.find((block) => block.getBoundingClientRect().bottom > middle)!.dataset["block"]!
}

/**
 * A block's name is its message's key, a space and one digit, so "message 10 0" gives "message
 * 10". An index of two digits would leave a wrong key.
 */
const messageOf = (block: string): string => block.slice(0, -2)

const situations: Readonly<Record<string, (thread: OpenConversation, block: string) => void>> = {
  "a bot begins to write": (thread) =>
    thread.set({ items: [...thread.items, ...someMessages(2, 60)], isGenerating: true }),
  "a card arrives above, in view": (thread) =>
    thread.draw(messageOf(thread.firstBlock), [40, 90, 80]),
  "steps below are folded": (thread) => thread.draw("message 58", [10]),
  "earlier messages come, and the first mark goes": (thread) =>
    thread.set({ items: [...someMessages(40, -40), ...thread.items.slice(1)] }),
  "a message above goes, and so does the one that is read": (thread, block) => {
    const gone = new Set([messageOf(block), "message 40"])
    thread.set({ items: thread.items.filter(({ key }) => !gone.has(key)) })
  }
}

it.each(Object.keys(situations))("keeps the middle of the view when %s", async (name) => {
  const thread = await openThread()
  await thread.wheel(-530)
  const read = middleBlock(thread)
  // Matches words in the situation's own name, so renaming that situation would make the test
  // track a block that has been removed.
  const isGone = name.includes("goes, and so")
  const next = thread.items[thread.items.findIndex(({ key }) => key === messageOf(read)) + 1]!
  // When the message that is read goes, the first block of the next one has to keep its place
  // instead.
  const block = isGone ? `${next.key} 0` : read
  const top = thread.topOf(block)
  // The place is measured before the change, and the watched result must hold that one value and
  // no other.
  expect(
    await thread.watch(
      () => thread.topOf(block),
      () => situations[name]!(thread, read)
    )
  ).toEqual([top])
})

it("leaves what was just written in view when others begin to speak", async () => {
  const thread = await openThread()
  thread.set({ items: [...thread.items, { key: "mine", heights: [60] }], requestKey: "mine" })
  await thread.settle()
  for (const speaker of ["one", "another"]) {
    thread.set({ items: [...thread.items, { key: speaker, heights: [100] }], isGenerating: true })
    await thread.settle()
  }
  expect(thread.bottomOf("another 0")).toBe(thread.viewport.clientHeight)
  // The three items below this line take 60 + 100 + 100 = 260 pixels.
  expect(thread.topOf("mine 0")).toBe(thread.viewport.clientHeight - 260)
})

it("shows what comes before a few words that leave the view empty", async () => {
  const [last] = someMessages(1, 60)
  const thread = await openThread({ items: [last!] })
  thread.set({ items: [...someMessages(60), last!] })
  await thread.settle()
  expect(thread.keys).toContain("message 40")
})

it("opens where reading has ended", async () => {
  const thread = await openThread({ placement: { itemKey: "message 10", top: 96 } })
  await thread.settle()
  expect(thread.topOf("message 10 0")).toBe(96)
})

it("follows from there when nothing else is new", async () => {
  const thread = await openThread({ placement: { itemKey: "message 59", top: 96 } })
  await thread.settle()
  thread.set({ items: [...thread.items, { key: "next", heights: [100] }] })
  await thread.settle()
  expect(thread.bottomOf("next 0")).toBe(thread.viewport.clientHeight)
})

it("shows an item in the middle, as often as it is asked for", async () => {
  const thread = await openThread({ items: someMessages(300) })
  // Both rounds ask for the same key and place, and just `request` differs. Going to the end in
  // between makes the second round prove that a repeated request moves the view again.
  for (const request of [1, 2]) {
    thread.set({ placement: { itemKey: "message 100", top: "center", request } })
    await thread.settle()
    const { top, height } = thread.viewport
      .querySelector("[data-conversation-item-key='message 100']")!
      .getBoundingClientRect()
    const view = thread.viewport.getBoundingClientRect()
    expect(Math.abs(top + height / 2 - view.top - view.height / 2)).toBeLessThan(1)
    await thread.press("{End}")
    expect(thread.bottomOf("message 299 1")).toBe(thread.viewport.clientHeight)
  }
})
