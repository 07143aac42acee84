/*
 * Drives the bots' inbox in a real browser against example services that hold items and record the
 * answers they get. Tests flip isAway to make the service unreachable and isMute to lose only the
 * reply, then compare what the page shows with what was recorded. Moments matter: a switch flipped
 * before mounting affects the first load, one flipped later only what follows. Small helper
 * components print the address or trigger navigation from inside the same tree.
 */
import { beforeEach, expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../base/design-system/gallery/mount.tsx"
import { aMail, aNotice, aQuestion } from "../../bots/asks/examples/items.ts"
import { KivetsInboxButtonWithLocalAsks } from "../../bots/asks/index.ts"
import { openBot } from "../../bots/procedures/index.ts"
import { answerService } from "../../service/account/examples/answerService.ts"
import { aSession } from "../../service/account/examples/aSession.ts"
import {
  useAppNavigationActions,
  useAppNavigationSelector
} from "../../service/navigation/index.ts"
import { ExampleBotAsks } from "./examples/ExampleBotAsks.ts"
import { aCommandAsk, ExampleAsks, ExampleInbox } from "./examples/ExampleInbox.tsx"
import { KivetsInbox } from "./KivetsInbox.tsx"

// The session answer has to be in place before a test mounts anything. The size is set anew each
// time, so no test depends on the window of another.
beforeEach(async () => {
  answerService({ "user.session": () => aSession() })
  await page.viewport(1200, 800)
})

const open = (bots: ExampleBotAsks, local = new ExampleAsks([])) =>
  mount(<ExampleInbox service={local.service} bots={bots.service} />)
const group = (name: string | RegExp) => page.getByRole("region", { name })
const row = (name: RegExp) => page.getByRole("button", { name })
/**
 * Clicks again until the effect shows, because an early press may not count. The check comes
 * before each click, so a press that has worked is not repeated and one answer stays one answer.
 */
const clickUntil = (button: ReturnType<typeof row>, isDone: () => boolean) =>
  expect
    .poll(async () => {
      if (!isDone()) await button.click()
      return isDone()
    })
    .toBe(true)
const isShown = (text: RegExp) => page.getByText(text).elements().length > 0

it("counts an answer once whose reply was lost", async () => {
  const bots = new ExampleBotAsks([aQuestion({ question: "Watch oysters?" })])
  // The answer still arrives and is recorded; only the word of it is lost. The page must therefore
  // find out that it counted.
  bots.isMute = true
  await open(bots)
  await clickUntil(page.getByRole("radio", { name: /^No/ }), () => bots.answers.length === 1)
  await expect.element(group("Today").getByText(/chose.*No/i)).toBeVisible()
  // Checked after the settled row is visible, since an absence proves nothing while the page is
  // still working.
  expect(isShown(/did not get through/)).toBe(false)
  expect(bots.answers).toEqual([{ choice: "No", text: null }])
})

it("has the card again when an answer did not get through, with what was typed", async () => {
  const bots = new ExampleBotAsks([aQuestion({ question: "Watch oysters?", choices: [] })])
  await open(bots)
  await page.getByRole("textbox", { name: "Watch oysters?" }).fill("Only on Fridays")
  // Set only after the list has loaded and the text is typed, so it is the sending that fails and
  // not the reading.
  bots.isAway = true
  await clickUntil(row(/^Send answer/), () => isShown(/did not get through/))
  await expect.element(group("Waiting for you")).toBeVisible()
  await expect
    .element(page.getByRole("textbox", { name: "Watch oysters?" }))
    .toHaveValue("Only on Fridays")
  bots.isAway = false
  // Exactly one answer is recorded over both rounds: the failed attempt left none, and the second
  // sends the kept text without any retyping.
  await clickUntil(row(/^Send again/), () => bots.answers.length === 1)
  expect(bots.answers).toEqual([{ choice: null, text: "Only on Fridays" }])
})

it("says that somebody else was first, and keeps what was typed", async () => {
  const question = aQuestion({ question: "Watch oysters?", choices: [] })
  const bots = new ExampleBotAsks([question])
  await open(bots)
  await page.getByRole("textbox", { name: "Watch oysters?" }).fill("Only on Fridays")
  // Settles the question behind the page's back while its card is still open with typed text.
  bots.change(question.inboxItemId, {
    status: "answered",
    settledAt: Date.now(),
    answer: { choice: null, text: "Never" }
  })
  await clickUntil(row(/^Send answer/), () => isShown(/settled already/))
  // The question has been settled, so its row is opened to find the typed text there.
  await row(/^Watch oysters/).click()
  await expect.element(page.getByText("Only on Fridays")).toBeVisible()
  // The late answer must not replace the one that came first, so nothing may be recorded here.
  expect(bots.answers).toEqual([])
})

it("tells what is missing while bots can't be reached, and takes answers for this machine", async () => {
  const bots = new ExampleBotAsks([aNotice()])
  // Away from the start, so the very first load of the bots' items fails, while the local service
  // keeps working. One failing source must not block the other.
  bots.isAway = true
  const local = new ExampleAsks([aCommandAsk("one", "rm -r one")])
  await open(bots, local)
  await expect.element(page.getByText(/your bots ask couldn’t be loaded/)).toBeVisible()
  await clickUntil(row(/^Allow once/), () => local.answers.length === 1)
  // It comes back without anybody's doing.
  bots.isAway = false
  await expect.element(group("News")).toBeVisible()
})

it("lists what it can't read beside what it can", async () => {
  // A well-formed item whose kind the page doesn't know. The bare object in the list below is
  // another case: it has no id, and its text is a number.
  const kindOfTomorrow = { ...aNotice(), inboxItemId: "new", kind: "vote" }
  await open(new ExampleBotAsks([aMail(), { kind: "question", text: 7 }, kindOfTomorrow]))
  await expect.element(row(/^Send an email/)).toBeVisible()
  await row(/newer version/).click()
  await expect.element(page.getByText(/Update Oska to answer it/)).toBeVisible()
})

it("puts something off, and shows when it is back", async () => {
  await open(new ExampleBotAsks([aQuestion({ question: "Watch oysters?" })]))
  // The group appears only once the item is put off, so its presence tells that the click has
  // counted.
  await clickUntil(row(/^Later$/), () => group(/^Later, the first/).elements().length > 0)
  await expect.element(group(/^Later, the first/).getByText("Watch oysters?")).toBeVisible()
})

it("draws a part of a long list, and leads through all of it by keys", async () => {
  // Each question is one minute older than the one before, so Question 0 is the newest and comes
  // first, and Question 1999 is some 33 hours old and comes last.
  const many = Array.from({ length: 2000 }, (_, place) =>
    aQuestion({ question: `Question ${place}?`, createdAt: Date.now() - place * 60_000 })
  )
  await open(new ExampleBotAsks(many))
  await expect.element(row(/^Question 0\?/)).toHaveFocus()
  // Fewer than 100 of the 2000 rows may be in the document, so End has to lead to a row that isn't
  // drawn yet.
  expect(page.getByRole("listitem").elements().length).toBeLessThan(100)
  await userEvent.keyboard("{End}")
  await expect.element(row(/^Question 1999\?/)).toHaveFocus()
  await expect.element(row(/^Question 1999\?/)).toBeInViewport()
  await userEvent.keyboard("{ArrowUp}")
  await expect.element(row(/^Question 1998\?/)).toHaveFocus()
  // A neighbour eight rows up must be in view too, so the rows around the focus are really drawn,
  // not just the focused one.
  await expect.element(row(/^Question 1990\?/)).toBeInViewport()
})

it("opens what a notice tells of, also when it is newer than the list", async () => {
  const bots = new ExampleBotAsks([aQuestion({ question: "Watch oysters?" })])
  await mount(
    <ExampleInbox service={new ExampleAsks([]).service} bots={bots.service}>
      <OpenMail />
      <KivetsInbox withLocalAsks />
    </ExampleInbox>
  )
  // Waits for the first load, so that the mail added next is surely not part of it.
  await expect.element(row(/^Watch oysters/)).toBeVisible()
  // A createdAt of 0 is the start of 1970, so the card can't open merely for being the latest.
  const mail = aMail({ inboxItemId: "mail", createdAt: 0 })
  bots.items = [...bots.items, { botId: "watcher", item: mail }]
  await row(/^Open the mail/).click()
  await expect.element(group("Send an email with Gmail?")).toBeVisible()
})

/**
 * Sits inside the example inbox because it needs the same navigation that the inbox reads.
 */
function OpenMail() {
  const navigation = useAppNavigationActions()
  return (
    <button type="button" onClick={() => openBot(navigation, "watcher", "mail")}>
      Open the mail
    </button>
  )
}

it("shows what is new over any page, and leads to its card", async () => {
  const bots = new ExampleBotAsks([aQuestion({ question: "Watch oysters?" }), aNotice()])
  const local = new ExampleAsks([aCommandAsk("one", "rm -r one")])
  await mount(
    <ExampleInbox service={local.service} bots={bots.service}>
      <KivetsInboxButtonWithLocalAsks />
      <Address />
    </ExampleInbox>
  )
  // Three items are there, but the count is 2: the question and the command wait for an answer,
  // the notice doesn't.
  await row(/^Inbox: 2 wait/).click()
  await row(/^Run rm -r one/).click()
  await expect.element(page.getByText("entry=session+one+one")).toBeVisible()
  // Following a row must also close the inbox that lay over the page.
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument()
})

const Address = () => useAppNavigationSelector(({ queryString }) => queryString)

it("leads from a notice to the document that it tells of, and to its thread", async () => {
  const bots = new ExampleBotAsks([aNotice({ aboutThreadId: "prices" })])
  await mount(
    <ExampleInbox service={new ExampleAsks([]).service} bots={bots.service}>
      <Place />
      <KivetsInbox withLocalAsks />
    </ExampleInbox>
  )
  const place = page.getByTestId("place")
  await row(/^The prices of the week/).click()
  await row(/^Open prices\.md/).click()
  await expect.element(place).toHaveTextContent("/bots/watcher document=prices.md")
  await row(/^Open the thread/).click()
  // The text has room for one parameter only, so opening the thread must also have dropped the
  // document from the address.
  await expect.element(place).toHaveTextContent("/bots/watcher thread=prices")
})

function Place() {
  const place = useAppNavigationSelector(
    ({ pathname, queryString }) => `${pathname} ${queryString}`
  )
  return <p data-testid="place">{place}</p>
}
