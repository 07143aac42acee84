import { createTRPCClient, httpLink } from "@trpc/client"
import { observable } from "@trpc/server/observable"
import { expect, it, onTestFinished, vi } from "vitest"
import type { BotRouter } from "#shared/service/bots/botContract.ts"
import { transformer } from "#shared/service/transformer.ts"
import { startBots } from "../../../../stand-ins/cloud/bots/fixtures/startBots.ts"
import { refusal } from "../../../bots/procedures/examples/refusal.ts"
import { hireKeyOf, inputOf } from "./drafts/hireInputs.ts"
import { KIVET_BUILD_NAMES, newKivetDraft, newKivetPageDraft } from "./drafts/newKivetDraft.ts"
import { ROLE_LINE_MAX, roleFromJob } from "./drafts/roleFromJob.ts"
import { jobOfTemplate } from "./drafts/templateDraft.ts"
import { hireKivet } from "./hire/hireKivet.ts"
import { sentencePartsOf } from "./templates/sentenceParts.ts"

// Twelve words and eleven spaces make 59 characters, and the ellipsis is the 60th: the cut falls
// between words. A single long word is cut inside, where letters and ellipsis together fill
// `ROLE_LINE_MAX`.
it.each([
  { when: "only white space", job: " \n ", role: "" },
  { when: "several sentences", job: "watch our  prices.\nTell me!", role: "Watch our prices" },
  { when: "nothing but stops", job: "...", role: "..." },
  { when: "many words", job: "word ".repeat(20), role: `W${"ord w".repeat(11)}ord…` },
  { when: "one long word", job: "x".repeat(200), role: `X${"x".repeat(ROLE_LINE_MAX - 2)}…` }
])("makes a line of a job with $when", ({ job, role }) => {
  expect(roleFromJob(job)).toBe(role)
})

/** The first names of three bots. */
const firstNames = (taken: readonly string[]) =>
  ["a", "b", "c"].map(
    (key) =>
      newKivetPageDraft(
        key,
        taken.map((name) => ({ name }))
      ).name
  )

// The taken names come in capitals and with a space in front, so neither may make a name look
// free. Once all are taken, the key still varies the choice.
it("gives a new bot a name that is free, as long as there is one", () => {
  const [free, ...used] = KIVET_BUILD_NAMES
  const taken = used.map((name) => ` ${name.toUpperCase()}`)
  expect(firstNames(taken)).toEqual([free, free, free])
  expect(new Set(firstNames(KIVET_BUILD_NAMES)).size).toBeGreaterThan(1)
})

it("reads a sentence with its blanks, and leaves braces that mean nothing", () => {
  const template = {
    sentence: "{name} watches {topic}. {other}",
    fields: [{ id: "topic", label: "", value: "", placeholder: "" }]
  }
  // The sentence starts with a blank, and the empty text before it is dropped. "{other}" has no
  // field and stays a text of its own, next to ". ".
  expect(sentencePartsOf(template).map(({ kind }) => kind)).toEqual([
    "name",
    "text",
    "field",
    "text",
    "text"
  ])
  // The spaces around the name go, and the stop in "prices." doesn't double that of the sentence.
  const draft = { name: " Pip ", values: { topic: "prices." } }
  expect(jobOfTemplate(template, draft)).toBe("Pip watches prices. {other}")
})

const wordsOf = (name: string, assignment = "Watch our prices") => ({
  ...newKivetDraft("draft"),
  name,
  assignment
})
const inputFor = (name: string, assignment?: string) => {
  const words = wordsOf(name, assignment)
  return inputOf(words, hireKeyOf("draft", words))
}
const ignore = () => {}

it("hires once, however often the same is asked, and says why it can't", async () => {
  await using service = await startBots()
  const { client } = service
  const first = await hireKivet(client, inputFor("Pip"), ignore)
  // Spaces around the name make no second bot: the answer is the first bot's id again. The same
  // name with another job is a new request, and is refused.
  expect(await hireKivet(client, inputFor(" Pip "), ignore)).toEqual(first)
  expect(await hireKivet(client, inputFor("Pip", "Something else"), ignore)).toEqual({
    kind: "name_taken",
    name: "Pip"
  })
  const { maxKivets, kivets } = await client.kivets.list.query()
  expect(kivets.filter(({ name }) => name === "Pip")).toHaveLength(1)
  // Fills the remaining places, with the count keeping the names apart. With 2 bots and a cap of 5
  // it hires "Bot 2", "Bot 3" and "Bot 4".
  for (let count = kivets.length; count < maxKivets; count += 1) {
    expect(await hireKivet(client, inputFor(`Bot ${count}`), ignore)).toHaveProperty("botId")
  }
  expect(await hireKivet(client, inputFor("One more"), ignore)).toEqual({ kind: "too_many_kivets" })
})

it("tells that the chief starts slowly, and that the service is being updated", async () => {
  await using service = await startBots()
  // Nothing but these two is faked, as the service is real and needs the rest.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] })
  onTestFinished(() => void vi.useRealTimers())
  let startSlowly: () => void = ignore
  const client = createTRPCClient<BotRouter>({
    links: [
      () =>
        ({ op, next }) =>
          observable((observer) => {
            // The start isn't passed on but kept, until the report of slowness lets it go.
            if (op.path === "kivets.hire") observer.error(refusal({ code: "SERVICE_UNAVAILABLE" }))
            else startSlowly = () => next(op).subscribe(observer)
          }),
      httpLink({ url: service.url, transformer })
    ]
  })
  const heard: boolean[] = []
  const hired = hireKivet(client, inputFor("Pip"), (isSlow) => {
    heard.push(isSlow)
    if (isSlow) startSlowly()
  })
  // `hireKivet` has run up to its first wait by now, so its timer is set and the start is held.
  // Firing the timer reports true, which sends the start. Real timers return before the wait for
  // the answer.
  vi.runOnlyPendingTimers()
  vi.useRealTimers()
  expect(await hired).toEqual({ kind: "updating" })
  // False comes once the start is over, before the hire is refused.
  expect(heard).toEqual([true, false])
})
