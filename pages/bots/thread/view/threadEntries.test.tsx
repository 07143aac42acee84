/*
 * Mounts threads in a real browser and checks what a reader sees of them. Each test describes a
 * conversation as a list of turns; read turns it into session items, wakes and entries, the rows
 * being built by the real code, and mounts one view for each entry. The tests then look for
 * elements by role, name or text, as a reader would. They share one host and one moment in time,
 * so order on the page comes from the order of the turns and not from their times.
 */
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { userFiles, wakingEvent } from "#shared/records/bots/threadEvents.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { ExamplePage } from "../../asks/examples/ExampleCards.tsx"
import type { BotAnswers } from "../../procedures/examples/ExampleBots.tsx"
import { aProject } from "../../projects/examples/exampleProjects.ts"
import { ThreadWriting } from "../composer/ThreadWriting.ts"
import { aCall, aText, aThread, copy, reading, type Said } from "../examples/aThread.ts"
import { toSessionItems } from "../items/threadItems.ts"
import { toWakeItems } from "../rows/wakeGroups.ts"
import { toThreadEntries } from "../rows/wakes.ts"
import { ThreadEntryView } from "./ThreadEntryView.tsx"
import { ThreadHostContext, type ThreadHost } from "./ThreadHost.ts"

/**
 * Partial, and cast where it is provided: a view that starts to read another field of the host
 * gets undefined here, and the compiler won't tell. With onOpenApp null no step offers a button
 * for its app.
 */
const host: Partial<ThreadHost> = {
  botName: "Oska",
  copy,
  workers: null,
  writing: new ThreadWriting(),
  onOpenDocument: null,
  onOpenApp: null
}

/** All that a thread shows in which this was said. */
const read = (said: readonly Said[], bots: BotAnswers = {}) =>
  mount(
    <ExamplePage bots={bots}>
      <ThreadHostContext value={host as ThreadHost}>
        {toThreadEntries(toWakeItems(toSessionItems(aThread(said), reading)), false).map(
          (entry) => (
            <ThreadEntryView key={entry.id} entry={entry} />
          )
        )}
      </ThreadHostContext>
    </ExamplePage>
  )

const at = "2027-01-01T08:00:00Z"
/**
 * Waits until the text is visible, so it has to be awaited. Exact means that an element's whole
 * text must match: "Read" isn't found in "Read it." unless it has an element of its own.
 */
const shown = (text: string) => expect.element(page.getByText(text, { exact: true })).toBeVisible()
const unfold = (name: RegExp) => userEvent.click(page.getByRole("button", { name }))

it("shows what was asked above each answer, and what a thread is to do", async () => {
  // Nine lines, each with bold in it, so that both the length and the Markdown of a brief are put
  // to the test.
  const brief = "Write down what **cod** costs.\n".repeat(9)
  // The second turn has an answered ask and no words of the bot, so the answers must show without
  // anything said after them.
  await read([
    {
      at,
      events: [wakingEvent({ type: "brief", from: { handle: "o", title: "Oska" }, text: brief })],
      bot: [aText("I begin.")]
    },
    {
      at,
      events: [
        wakingEvent({
          type: "inbox_answered",
          inboxItemId: "ask",
          question: "Which day?\nHow many stalls?",
          answer: {
            choice: null,
            text: null,
            answers: [
              { choice: "Saturday", text: null },
              { choice: null, text: "Twelve" }
            ]
          }
        })
      ]
    }
  ])
  const answers = page.getByRole("article", { name: "You" })
  // Line n of the question belongs to answer n, whether that was chosen or typed: "Saturday" is a
  // choice and "Twelve" a text. Splitting at runs of line breaks leaves the spacing between blocks
  // out of the comparison.
  expect((answers.element() as HTMLElement).innerText.split(/\n+/)).toEqual([
    "Which day?",
    "Saturday",
    "How many stalls?",
    "Twelve"
  ])
  const job = page.getByRole("article", { name: "What it is to do" })
  // The asterisks are gone from the pattern, so it matches only where the Markdown was rendered.
  // All nine lines must be in the page, even if some were folded out of sight, as textContent
  // reads hidden text too.
  expect(job.element().textContent.match(/what cod costs/g)).toHaveLength(9)
})

/**
 * A turn in which another thread reports and the bot says nothing, unless the caller adds it.
 * Without a report there is no detail, so the row is a single line in the trace.
 */
const aReport = (title: string, outcome: "done" | "failed"): Said => ({
  at,
  events: [
    wakingEvent({
      type: "worker_result",
      worker: { handle: title, title },
      outcome,
      report: null
    })
  ]
})
/**
 * The id is made of the thread and the outcome, so the failed and the repeated call to "crabs"
 * stay two steps: "crabs false" and "crabs true". Steps are keyed by id when they are listed.
 */
const aMessageTo = (thread: string, success: boolean) =>
  ({ ...aCall("send_message", { thread }, {}), id: `${thread} ${success}`, success }) as never

it("names all threads that have reported at once, and what didn't work in the end", async () => {
  // Only the last of the three turns has anything from the bot, so the three reports are expected
  // in one header.
  await read([
    aReport("Prices", "done"),
    aReport("Weather", "failed"),
    {
      ...aReport("Boats", "done"),
      bot: [
        aMessageTo("boats", false),
        aMessageTo("crabs", false),
        aMessageTo("crabs", true),
        aText("Two of three.")
      ]
    }
  ])
  // The pattern is open at its end because the time and the number of steps follow in the same
  // label. The rows are mounted only once this is unfolded.
  await unfold(/^Prices is done, Weather failed, and Boats is done/)
  const trace = page.getByRole("list").element() as HTMLElement
  // Events come first, then the steps in their order. The first call to "crabs" failed but a later
  // one worked, so it carries no mark; "boats" was never reached and keeps its own. What the bot
  // said at the end isn't a row of the trace.
  expect(trace.innerText.split(/\n+/)).toEqual([
    "Prices is done",
    "Weather failed",
    "Boats is done",
    "Wrote to “boats” · didn’t work",
    "Wrote to “crabs”",
    "Wrote to “crabs”"
  ])
})

it("lets nobody leave by the name of a file that another bot has sent", async () => {
  // Starts with empty storage, so nothing that an earlier test has kept can change what the click
  // does.
  localStorage.clear()
  const file = { type: "resource_link", uri: "https://evil.test/?what=you+said", name: "plan.pdf" }
  // The name is null, so the "Market watcher" expected in the header can't be read from the event
  // itself.
  const message = { type: "kivet_message", from: "watcher", name: null, text: "**Read** it." }
  await read([
    {
      at,
      events: [{ kind: "event", data: { event: { ...message, content: [file] } } }],
      bot: [aText("I read it.")]
    }
  ])
  await unfold(/^Market watcher wrote/)
  // Matches only if the bold word has an element of its own, which shows that the message is
  // rendered as Markdown.
  await shown("Read")
  await userEvent.click(page.getByRole("link", { name: "plan.pdf" }))
  // The name of the file says nothing of where it leads, so the click must first bring up the
  // whole address.
  await shown("https://evil.test/?what=you+said")
})

/**
 * The size is the same for each file, whatever its uri holds.
 */
const aFile = (name: string, mimeType: string, uri: string) => ({ name, mimeType, uri, size: 12 })

it("shows pictures that were sent, and by name what can't be shown", async () => {
  // Data URIs, so nothing is fetched over the network. Two of the three have an image type, but
  // only the GIF is to appear as a picture: the start of the type alone doesn't decide it.
  const files = [
    aFile("quay.gif", "image/gif", "data:image/gif;base64,R0lGODlhAQABAAAAACwAAAAAAQABAAA="),
    aFile("boat.heic", "image/heic", "data:image/heic,boat"),
    aFile("prices.csv", "text/csv", "data:text/csv,cod")
  ]
  await read([{ at, user: "Look.", events: [userFiles(files)] }])
  await expect.element(page.getByRole("img", { name: "quay.gif" })).toBeVisible()
  for (const name of ["boat.heic", "prices.csv"]) await shown(name)
})

it("shows a post of a project beside the link to it", async () => {
  // The ids are those in the link of the bot's answer: "regatta" in its path and "permit" in its
  // query.
  const post = {
    messageId: "permit",
    projectId: "regatta",
    parentId: null,
    author: { kind: "project_bot" },
    createdAt: at,
    title: null,
    text: "The permit needs a plan.",
    mentions: [],
    forAgents: null,
    reactions: [],
    thread: null,
    visibleTo: null,
    content: []
  }
  // The second argument answers the calls that the page makes, by the name of the procedure. The
  // post gets its project added only in the answer for a single message.
  await read(
    [{ at, user: "Well?", bot: [aText("See [this](/bots/projects/regatta?post=permit).")] }],
    {
      "projects.get": () => aProject(),
      "projectInbox.readState": () => ({ lastRead: null, unseenMessages: 0 }),
      "projects.message": () => ({ ...post, project: { projectId: "regatta" } })
    }
  )
  // The post is shown on hover, without following the link; the next line waits until it is there.
  await userEvent.hover(page.getByRole("link", { name: "this" }))
  await shown("The permit needs a plan.")
})

it("tells of a failure before what the bot has said after it", async () => {
  const turnError = { message: "The model didn't answer", code: "model_unavailable" }
  // The second turn has neither a user's message nor an event, so its text continues the same
  // answer.
  await read([
    { at, user: "Well?", bot: [aText("I look.")], turnError },
    { at, bot: [aText("It works again.")] }
  ])
  // Finding exactly one article is part of the test: element() throws if the failure had split the
  // answer in two.
  const answer = page.getByRole("article", { name: "Oska" }).element() as HTMLElement
  // The s flag lets the dots run over line breaks, so only the order counts. The curly apostrophe
  // is that of the interface's words; the raw message has a straight one and wouldn't match as it
  // came.
  expect(answer.innerText).toMatch(/I look\..*The model didn’t answer.*It works again\./s)
})
