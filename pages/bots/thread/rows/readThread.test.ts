import { expect, it } from "vitest"
import { aCall, aText, aThread, reading, type Said } from "../examples/aThread.ts"
import { createThreadReader } from "./readThread.ts"

const turn = (index: number, bot: Said["bot"] = [aText(`Answer ${index}`)]): Said => ({
  at: new Date(Date.UTC(2027, 0, 1) + index * 60_000).toISOString(),
  user: `Question ${index}`,
  bot
})
const start = (hasFailed: boolean) => {
  const call = aCall("start_thread", { handle: "prices", title: "Prices" }, {})
  return [{ ...call, success: !hasFailed } as never]
}

const ids = (list: readonly { readonly id: string }[]) => list.map(({ id }) => id)

it("reads a long thread as it would read it at once, whatever comes", () => {
  const said = Array.from({ length: 150 }, (_, index) => turn(index))
  const readOn = createThreadReader()
  const steps: readonly Said[][] = [
    said,
    [...said, turn(150)],
    [...said, turn(150), { ...turn(151), isWriting: true }],
    // What had failed far back begins at last.
    [turn(0, start(true)), ...said.slice(1), turn(150, start(false))],
    // The bot goes on without being asked.
    [
      ...said.slice(0, 100),
      { at: turn(101).at, bot: [aText("One more thing")] },
      ...said.slice(102)
    ]
  ]
  for (const step of steps) {
    const stream = aThread(step)
    const isWorking = step.at(-1)!.isWriting === true
    const atOnce = createThreadReader()
    // With something unsent it reads all.
    const unsent = { key: "k", seq: 1, shownBefore: 1000, status: { kind: "refused" } } as never
    const whole = atOnce(stream, reading, [unsent], isWorking)
    const { blocks, work } = readOn(stream, reading, [], isWorking)
    expect(ids(blocks)).toEqual(ids(whole.blocks).filter((id) => id !== "user-k"))
    expect(work).toEqual(whole.work)
  }
})
