/*
 * Sends one question through the chat service under three settings and checks both the spoken
 * answer and the stored memories. The wishes are written before the question, and the clock moves
 * a minute before either is looked at.
 */
import { expect, it } from "vitest"
import { aQuestion, Reader, startChats } from "../replies/fixtures/startChats.ts"
import { readMemories } from "./memories.ts"
import { usualWishes, writeWishes } from "./wishes.ts"

it.each([
  { where: "in a chat", isKept: true },
  { where: "in a temporary chat", isTemporary: true, isKept: false },
  { where: "with memories off", isOff: true, isKept: false }
])(
  "remembers what it is told $where: $isKept",
  async ({ isTemporary = false, isOff = false, isKept }) => {
    const { account, clock, replies } = startChats()
    // writeWishes replaces chatSettings as a whole, so the other usual settings are spread in
    // here.
    const chatSettings = { ...usualWishes.chatSettings, memories: !isOff }
    writeWishes(account.own, { chatSettings })
    const question = aQuestion("Remember that I live in Bergen", { isTemporary })
    const reader = new Reader((signal) => replies.send(question, signal))
    await clock.pass(60_000)
    // The answer may only promise what is really stored, so both checks share isKept.
    expect(reader.text.startsWith("I'll remember that.")).toBe(isKept)
    const contents = readMemories(account.own).map(({ content }) => content)
    expect(contents.includes("I live in Bergen")).toBe(isKept)
  }
)
