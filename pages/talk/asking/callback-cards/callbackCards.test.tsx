/*
 * Plays the skill and rate limit cards through in a browser, from the request to the result that
 * goes back to the chat. `answerService` stands in for the service and reads `isServiceWell` and
 * `on` at each call, so a test can change its behaviour half way. `openChat` mounts one waiting
 * answer and returns a record of what was sent. The variables are set anew before each test, so no
 * test depends on another's switches.
 */
import { beforeEach, expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import type { TaskCallbackAnswer } from "#shared/records/chat/index.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { ConnectorRateLimitBlock } from "./ConnectorRateLimitBlock.tsx"
import { EnableSkillBlock } from "./EnableSkillBlock.tsx"
import { WaitingAnswer, type WaitingAnswerProps } from "./examples/WaitingAnswer.tsx"

/**
 * Grows as the cards call the service, so it has to be read after the action that a test counts.
 */
let asked: readonly string[]
let isServiceWell: boolean
/**
 * The ids that the service reports as switched on. It starts with "c", so that skill needs no
 * press.
 */
let on: Set<string>
beforeEach(() => {
  isServiceWell = true
  on = new Set(["c"])
  asked = answerService({
    "skills.list": () => ({
      data: ["a", "b", "c"].map((id) => ({
        skillId: id,
        title: `Skill ${id}`,
        description: "",
        isEnabled: on.has(id)
      }))
    }),
    "skills.setEnabled": ({ skillId }: { skillId: string }) => {
      // Throws before the id is added, so a refused skill is still off in the next list.
      if (!isServiceWell) throw new Error("Out of order")
      on.add(skillId)
    }
  })
})

const button = (name: string | RegExp) => page.getByRole("button", { name })
const calls = (path: string) => asked.filter((call) => call.startsWith(path))

/**
 * Gives each chat a callback id of its own, also within one test, since choices belong to an id.
 */
let testNumber = 0
/** Gives what was sent. The service takes nothing while `isTaking` is false. */
async function openChat(props: Partial<WaitingAnswerProps>) {
  // The test gets this same object back and may flip `isTaking` after mounting. `onResume` records
  // the result first, so refused attempts are in `sent` too.
  const service = { isTaking: true, sent: [] as TaskCallbackAnswer["result"][] }
  await mount(
    <WaitingAnswer
      Card={EnableSkillBlock}
      callbackName="ask_enable_skill"
      callbackId={`callback ${testNumber++}`}
      input={{ skillIds: ["a", "b", "c"] }}
      onResume={({ result }) => {
        service.sent.push(result)
        return service.isTaking
      }}
      {...props}
    />
  )
  return service
}

it("goes on by itself once each skill is decided, and says what was decided", async () => {
  const service = await openChat({})
  // The card takes no press that was meant for what stood there before.
  await expect.element(page.getByRole("region", { name: /Switch on 3 skills/ })).toHaveFocus()
  isServiceWell = false
  await button("Switch on Skill b").click()
  await expect.element(page.getByText("It could not be switched on.")).toBeVisible()
  isServiceWell = true
  // The second click of the pair must not reach the service: the refused call and one good call
  // make the 2 expected below.
  await userEvent.dblClick(button("Switch on Skill b"))
  // `nth` counts from 0, so this waits for a second "Switched on": "c" was on from the start and
  // "b" joins it.
  await expect.element(page.getByText("Switched on").nth(1)).toBeVisible()
  expect(calls("skills.setEnabled")).toHaveLength(2)
  // "a" is still open, so nothing may have been sent yet.
  expect(service.sent).toEqual([])
  await button("Skip Skill a").click()
  await expect.element(page.getByText("Skill b and Skill c")).toBeVisible()
  expect(service.sent).toEqual([{ enabledSkillIds: ["b", "c"], deniedSkillIds: ["a"] }])
})

it("keeps what was decided when the service does not take it, and sends it when it is told", async () => {
  const service = await openChat({ input: { skillIds: ["a"] } })
  service.isTaking = false
  await expect.element(page.getByRole("region", { name: /Skill a/ })).toHaveFocus()
  // A card takes no key that came too soon for it.
  await expect
    .poll(async () => {
      // Presses until one counts, then stops. Without the check a further Escape could follow the
      // one that was already sent.
      if (service.sent.length === 0) await userEvent.keyboard("{Escape}")
      return service.sent.length
    })
    .toBe(1)
  await expect.element(page.getByText(/did not get through/)).toBeVisible()
  // Leaves time for an unwanted second attempt to show. A refused decision must wait for the
  // user's press and not be sent again by itself.
  await new Promise((resolve) => setTimeout(resolve, 200))
  expect(service.sent).toHaveLength(1)
  service.isTaking = true
  await button("Try again").click()
  await expect.element(page.getByText("Skipped")).toBeVisible()
  expect(service.sent[1]).toEqual({ enabledSkillIds: [], deniedSkillIds: ["a"] })
})

it("does not believe an old list that a skill is on", async () => {
  const first = await openChat({ input: { skillIds: ["c"] } })
  await expect.poll(() => first.sent).toHaveLength(1)
  // From here on the service lists "c" as off, while the first chat has seen it on. The second
  // chat has to ask and must not send on the strength of that earlier list.
  on.delete("c")
  const second = await openChat({ input: { skillIds: ["c"] } })
  await expect.element(button("Switch on Skill c")).toBeVisible()
  expect(second.sent).toEqual([])
})

it("sends one decision about a connector's limit, whatever is pressed after it", async () => {
  const service = await openChat({
    Card: ConnectorRateLimitBlock,
    callbackName: "ask_retry_or_continue_rate_limit",
    input: { connectorName: "Mail" }
  })
  service.isTaking = false
  await expect
    .element(page.getByRole("region", { name: "Mail has reached its limit" }))
    .toHaveFocus()
  await userEvent.keyboard("{Enter}")
  await expect.element(page.getByText(/Try again” did not get through/)).toBeVisible()
  service.isTaking = true
  // Two presses on one button may add one result at most. With the refused "retry" before it,
  // `sent` ends with exactly two entries.
  await userEvent.dblClick(button(/Go on without it/))
  await expect.element(page.getByText("Went on without it")).toBeVisible()
  expect(service.sent).toEqual([{ action: "retry" }, { action: "continue" }])
})
