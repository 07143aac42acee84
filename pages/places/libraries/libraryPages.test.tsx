/*
 * Runs the pages of libraries in a browser and checks both what they show and what they ask of the
 * service. Each test starts with `open`, which sets up the answers and mounts a page. Its onChange
 * plays the part of the service: it throws to refuse a change, or returns a promise that the test
 * settles when the page has reached the state in question. Calls leave some time after a click or
 * a key, so counts are mostly polled rather than read once.
 */
import { TRPCClientError } from "@trpc/client"
import { beforeEach, expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../base/design-system/gallery/mount.tsx"
import { toast } from "../../base/design-system/index.ts"
import { apiWithoutReact } from "../../service/query/index.ts"
import { CrawlerConfigRoute } from "./crawler/CrawlerConfigRoute.tsx"
import { CreateLibraryDialog } from "./create/CreateLibraryDialog.tsx"
import { aDocument, aLibrary, answerLibraries } from "./examples/answerLibraries.ts"
import { ExampleLibraries } from "./examples/ExampleLibraries.tsx"
import { ExampleLibrary } from "./examples/ExampleLibrary.tsx"

beforeEach(async () => {
  // Notices outlive the page that they are about.
  toast.dismiss()
  // A fixed size gives each test the same layout, whatever ran before.
  await page.viewport(900, 800)
})

type Service = Parameters<typeof answerLibraries>[0]

/** Opens a page. Gives what was asked of the service, where the page leads, and a way to leave it. */
async function open(service: Service, children = <ExampleLibrary />) {
  // The service has to answer before the page is mounted, since the page reads as soon as it
  // renders. `asked` keeps growing while the page is in use, which is why `count` filters it anew
  // each time.
  const moves: string[] = []
  const asked = answerLibraries(service)
  const leave = await mount(
    <ExampleLibraries onMove={(href) => void moves.push(href)}>{children}</ExampleLibraries>
  )
  // Compares only the beginning of a call: "create" would count "createWithCrawler" as well.
  const count = (procedure: string) =>
    asked.filter((call) => call.startsWith(`library.${procedure}`)).length
  return { moves, asked, leave, count }
}

/**
 * An error as the client would make it from an answer of the service. What tells the cases apart
 * is in `data`: a code, and for some a reason.
 */
const refusal = (data: object) => TRPCClientError.from({ error: { code: -1, message: "", data } })

/**
 * Each "x" is one byte, so `size` is the size of the file in bytes.
 */
const aFile = (name: string, size = 1) => new File(["x".repeat(size)], name)
const add = (...files: File[]) =>
  userEvent.upload(document.querySelector("input[type=file]")!, files)
/**
 * Finds a list item by a part of its text, so names in one test shouldn't contain each other.
 */
const row = (name: string) => page.getByRole("listitem").filter({ hasText: name })

it("makes one library for all files, and gives it its name in the end", async () => {
  // Holds the creation back, so that the second file is added while the library is still being
  // made. That is when a second library could come about by mistake.
  const made = Promise.withResolvers<void>()
  const { count, moves, asked } = await open(
    { onChange: (procedure) => (procedure === "create" ? made.promise : undefined) },
    <CreateLibraryDialog onClose={() => {}} />
  )
  // The service gives the endings as "txt", "png" and ".PDF"; the page shows them alike, without
  // dot and in small letters.
  await expect.element(page.getByText("txt, png, pdf, up to 1000 Bytes each")).toBeVisible()
  await add(aFile("a.txt"))
  await add(aFile("b.txt"))
  await expect.poll(() => count("create")).toBe(1)
  made.resolve()
  await expect.element(page.getByRole("img", { name: "Added" })).toHaveLength(2)
  // Asked again now that both files are in, because the poll above was content with the first
  // moment at which there was one.
  expect(count("create")).toBe(1)
  expect(count("uploadDocument")).toBe(2)
  await userEvent.fill(page.getByLabelText("Name"), "Ferries")
  await page.getByRole("button", { name: "Create library" }).click()
  await expect.poll(() => moves).toHaveLength(1)
  // The library exists since the first file, so the name typed later arrives as an update.
  expect(asked.some((call) => /updateLibrary .*"Ferries"/.test(call))).toBe(true)
})

it("says of each file why it is not added, and tries again what may get through", async () => {
  // What the service answers to the first try of each file. Files that aren't named here are
  // accepted.
  const reasons: Readonly<Record<string, object>> = {
    "locked.txt": { code: "BAD_REQUEST", reason: "encrypted_file" },
    "twice.txt": { code: "BAD_REQUEST", reason: "skipped_as_duplicate" },
    "late.txt": { code: "TOO_MANY_REQUESTS" }
  }
  const tries: string[] = []
  await open({
    onChange(_procedure, input) {
      const { name } = (input as FormData).get("file") as File
      tries.push(name)
      // True if this try is the only one with its name so far. For "late.txt" alone both sides are
      // 0 and it is refused; after ["late.txt", "late.txt"] they are 0 and 1, and it gets through.
      const isFirst = tries.indexOf(name) === tries.length - 1
      if (isFirst && reasons[name]) throw refusal(reasons[name])
    }
  })
  await page.getByRole("button", { name: "Add files" }).first().click()
  await expect.element(page.getByText(/up to/)).toBeVisible()
  await add(
    aFile("ferry.txt"),
    aFile("virus.exe"),
    ...Object.keys(reasons).map((name) => aFile(name))
  )
  // The ending isn't among the accepted ones, so this file is named in a message of its own.
  await expect.element(page.getByText(/its kind: virus\.exe/)).toBeVisible()
  await expect.element(row("locked.txt").getByText("Locked with a password")).toBeVisible()
  await expect.element(row("twice.txt").getByText("Already in the library")).toBeVisible()
  // Being asked too often may pass, so this file is offered another try.
  await row("late.txt").getByRole("button", { name: "Try again" }).click()
  await expect.element(row("late.txt").getByRole("img", { name: "Added" })).toBeVisible()

  // None of a drop that is too much, or too large.
  await add(...Array.from({ length: 21 }, (_, index) => aFile(`${index}.txt`)))
  await expect.element(page.getByText("Add at most 20 files at once.")).toBeVisible()
  // The second file is one byte over the limit of 1000, and the first one is turned away with it.
  await add(aFile("small.txt"), aFile("large.txt", 1001))
  await expect.element(page.getByText(/can have 1000 Bytes at most/)).toBeVisible()
  // Checked after the message has appeared. Before that, the absence of the file would prove
  // nothing.
  await expect.element(page.getByText("small.txt")).not.toBeInTheDocument()
})

it("takes back a file that was removed on its way, and leaves the others their states", async () => {
  // Keeps one open answer per file name, so that the two uploads can end in a chosen order and in
  // different ways.
  const answers = new Map<string, PromiseWithResolvers<void>>()
  const { asked } = await open({
    onChange(procedure, input) {
      // Other changes, such as the deletion that follows, are let through at once.
      if (procedure !== "uploadDocument") return undefined
      const answer = Promise.withResolvers<void>()
      answers.set(((input as FormData).get("file") as File).name, answer)
      return answer.promise
    }
  })
  await page.getByRole("button", { name: "Add files" }).first().click()
  await expect.element(page.getByText(/up to/)).toBeVisible()
  await add(aFile("a.txt"), aFile("b.txt"))
  // Both uploads have to be under way, or there would be no answer to settle below.
  await expect.poll(() => answers.size).toBe(2)
  await page.getByRole("button", { name: "Remove “a.txt”" }).click()
  // The upload succeeds although the file was removed from the list, so it has to be deleted from
  // the library afterwards.
  answers.get("a.txt")!.resolve()
  await expect.poll(() => asked.some((call) => call.includes("deleteDocuments"))).toBe(true)
  // The other file is still without an answer, and the removal mustn't change what its row says.
  await expect.element(row("b.txt").getByText("Uploading")).toBeVisible()
  answers.get("b.txt")!.reject(refusal({ code: "BAD_REQUEST", reason: "file_empty" }))
  await expect.element(row("b.txt").getByText("Empty")).toBeVisible()
})

it("takes a file out again that may have arrived without an answer", async () => {
  const { asked } = await open({
    onChange(procedure) {
      // An error like this leaves open whether the file was stored.
      if (procedure === "uploadDocument") throw refusal({ code: "INTERNAL_SERVER_ERROR" })
    }
  })
  await page.getByRole("button", { name: "Add files" }).first().click()
  await expect.element(page.getByText(/up to/)).toBeVisible()
  await add(aFile("a.txt"))
  await expect.element(row("a.txt").getByText("Something went wrong")).toBeVisible()
  await page.getByRole("button", { name: "Remove “a.txt”" }).click()
  // The row had failed, yet removing it still sends a deletion, in case the file did arrive.
  await expect.poll(() => asked.some((call) => call.includes("deleteDocuments"))).toBe(true)
})

it("saves a name when the page is left, and offers another try when that fails", async () => {
  let isDown = true
  const { count, leave } = await open({
    onChange() {
      if (isDown) throw refusal({ code: "FORBIDDEN" })
    }
  })
  const name = page.getByRole("textbox", { name: "Name of the library" })
  await userEvent.fill(name, "Cheeses")
  await userEvent.keyboard("{Enter}")
  await expect.element(page.getByText(/couldn’t be saved/)).toBeVisible()
  // The refused text stays in the field, so nothing that was typed is lost.
  await expect.element(name).toHaveValue("Cheeses")
  isDown = false
  // Who types slowly has been refused in the pause before Enter, too.
  const refused = count("updateLibrary")
  await page.getByRole("button", { name: "Try again" }).click()
  // Exactly one more than before: the button sends the name once.
  await expect.poll(() => count("updateLibrary")).toBe(refused + 1)
  await userEvent.fill(name, "Cheeses and butter")
  // Leaves right after typing, without Enter, so the last name has to be sent on the way out.
  leave()
  await expect.poll(() => count("updateLibrary")).toBe(refused + 2)
})

it("tries again with the newest name", async () => {
  let isDown = true
  const { asked, count } = await open({
    onChange() {
      if (isDown) throw refusal({ code: "FORBIDDEN" })
    }
  })
  const name = page.getByRole("textbox", { name: "Name of the library" })
  await userEvent.fill(name, "Cheeses")
  await userEvent.keyboard("{Enter}")
  // The first name has to be refused before the service recovers; otherwise there would be no
  // failed save to follow.
  await expect.poll(() => count("updateLibrary")).toBe(1)
  isDown = false
  await userEvent.fill(name, "Butter")
  await userEvent.keyboard("{Enter}")
  await expect.poll(() => count("updateLibrary")).toBe(2)
  // The last call counts, since the refused one with "Cheeses" is in the list too.
  expect(asked.findLast((call) => call.startsWith("library.updateLibrary"))).toContain('"Butter"')
  await expect.element(page.getByText(/couldn’t be saved/)).not.toBeInTheDocument()
})

it("saves what is written in each pause, and takes no blank away", async () => {
  const { count } = await open({})
  const description = page.getByRole("textbox", { name: "Description of the library" })
  await userEvent.fill(description, "Cheeses and ")
  // Nothing but a pause in the typing starts this save, so the poll gets more time than usual.
  await expect.poll(() => count("updateLibrary"), { timeout: 5000 }).toBe(1)
  // The blank at the end has to survive the save, or whoever goes on typing would find two words
  // joined.
  await expect.element(description).toHaveValue("Cheeses and ")
})

it("never takes a library its name away", async () => {
  const { asked, count } = await open({})
  const name = page.getByRole("textbox", { name: "Name of the library" })
  // A name of blanks counts as none, and is reported instead of saved.
  await userEvent.fill(name, " ")
  await expect.element(page.getByText("A library needs a name.")).toBeVisible()
  await userEvent.fill(page.getByRole("textbox", { name: "Description of the library" }), "New")
  // Moving on to the description brings the last valid name back.
  await expect.element(name).toHaveValue("Recipes")
  // The only update is the one for the description. It carries the name along, which must be the
  // old one and not the blank.
  await expect.poll(() => count("updateLibrary")).toBe(1)
  expect(asked.findLast((call) => call.startsWith("library.updateLibrary"))).toContain('"Recipes"')
})

it("asks before it writes over what somebody else has written", async () => {
  const { count } = await open({})
  const name = page.getByRole("textbox", { name: "Name of the library" })
  // The page has to have read the library before somebody else changes it, or it would begin with
  // the new name and see no conflict.
  await expect.element(name).toBeVisible()
  // Goes to the service past the page, which therefore still believes that the name is "Recipes".
  await apiWithoutReact.library.updateLibrary.mutate({ id: "recipes", name: "Cheeses" })
  await userEvent.fill(name, "Butter")
  await page.getByRole("button", { name: "Take theirs" }).click()
  await expect.element(name).toHaveValue("Cheeses")
  // That one update is the one sent by the test itself: the page has written nothing.
  expect(count("updateLibrary")).toBe(1)
})

it("shows a new name at once, and the old one when it is refused", async () => {
  // Stays open until the new name has been seen, which shows that the page doesn't wait for the
  // service.
  const answer = Promise.withResolvers<void>()
  await open({ documents: [aDocument()], onChange: () => answer.promise })
  await page.getByRole("button", { name: "More for “Butter.md”" }).click()
  await page.getByRole("menuitem", { name: "Rename" }).click()
  await userEvent.fill(page.getByRole("textbox", { name: "Name", exact: true }), "Ghee.md")
  await userEvent.keyboard("{Enter}")
  await expect.element(page.getByRole("button", { name: "Ghee.md", exact: true })).toBeVisible()
  // The example service never applies a rename, so reading the list again gives the old name too.
  answer.reject(refusal({ code: "FORBIDDEN" }))
  await expect.element(page.getByRole("button", { name: "Butter.md", exact: true })).toBeVisible()
})

/**
 * Chooses access for the workspace and answers the warning that follows with the button of the
 * given name.
 */
const shareAndAnswer = async (answer: string) => {
  await page.getByRole("combobox", { name: "Access of the workspace" }).click()
  await page.getByRole("option", { name: "Has access" }).click()
  await page.getByRole("alertdialog").getByRole("button", { name: answer }).click()
}

it("shares only after a warning", async () => {
  const { count } = await open({})
  await page.getByRole("button", { name: "Share" }).click()
  // Cancelling mustn't share anything. Both rounds together make one call, so a call from this
  // round would raise the count to two.
  await shareAndAnswer("Cancel")
  await shareAndAnswer("Share")
  await expect.poll(() => count("grantAccess")).toBe(1)
})

/**
 * The fields are numbered from 1 in their labels.
 */
const fill = (number: number, url: string) =>
  userEvent.fill(page.getByRole("textbox", { name: `Address ${number}` }), url)

it("adds the pages that wait, and none twice", async () => {
  const sent: string[] = []
  let isBusy = true
  await open({
    onChange(_procedure, input) {
      const { url } = input as { url: string }
      sent.push(url)
      // Only the second address is refused, and only while the service is busy.
      if (url.endsWith("late") && isBusy) throw refusal({ code: "TOO_MANY_REQUESTS" })
    }
  })
  await page.getByRole("button", { name: "Add web pages" }).click()
  const another = page.getByRole("button", { name: "Add another" })
  await fill(1, "market.example/a")
  await another.click()
  await fill(2, "market.example/late")
  await another.click()
  const submit = page.getByRole("button", { name: "Add to the library" })
  await submit.click()
  // The first round has to be over before the service is free again, or the second address might
  // get through at once.
  await expect.element(page.getByText(/Too many at once/)).toBeVisible()
  isBusy = false
  await submit.click()
  await expect.element(page.getByRole("img", { name: "Added" })).toHaveLength(2)
  expect(sent).toEqual(["a", "late", "late"].map((path) => `https://market.example/${path}`))
})

it("tries a page again that failed, and tells of it when the list is closed", async () => {
  const sent: { readonly url: string; readonly documentId: string }[] = []
  // One open answer for each call, in the order of the calls.
  const answers: PromiseWithResolvers<void>[] = []
  await open({
    onChange(_procedure, input) {
      sent.push(input as (typeof sent)[number])
      answers.push(Promise.withResolvers())
      return answers.at(-1)!.promise
    }
  })
  // Refuses the newest call, once there are `count` of them. Without the wait it could hit the
  // call before, which is already settled.
  const fail = async (count: number) => {
    await expect.poll(() => answers.length).toBe(count)
    answers.at(-1)!.reject(refusal({ code: "FORBIDDEN" }))
  }
  await page.getByRole("button", { name: "Add web pages" }).click()
  await fill(1, "market.example/a")
  await page.getByRole("button", { name: "Add to the library" }).click()
  await fail(1)
  await page.getByRole("dialog").getByRole("button", { name: "Try again" }).click()
  await fail(2)
  await expect.element(page.getByText("Something went wrong")).toBeVisible()
  // The first address may have arrived: the next one must not pass for it.
  await fill(1, "market.example/b")
  await page.getByRole("button", { name: "Add to the library" }).click()
  // Closes the list while the third call is still open, so its failure has to be told outside the
  // dialog.
  await page.getByRole("button", { name: "Done" }).click()
  await fail(3)
  await expect.element(page.getByText(/“market.example\/b” wasn’t added/)).toBeVisible()
  // Three calls but two ids: the second try of "a" keeps the id of the first, so the service could
  // recognise it, and "b" gets one of its own.
  expect(new Set(sent.map(({ documentId }) => documentId)).size).toBe(2)
})

it("leaves people where they have gone while a library was made", async () => {
  // Holds the answer back until the page has been left.
  const made = Promise.withResolvers<void>()
  const { moves, leave, count } = await open(
    { flags: { baby_steps: true }, onChange: () => made.promise },
    <CrawlerConfigRoute />
  )
  await userEvent.fill(page.getByLabelText("Website", { exact: true }), "market.example")
  await userEvent.fill(page.getByLabelText("Name of the library"), "Market")
  await page.getByRole("button", { name: "Index the website" }).click()
  // Leaving before the call is under way would test nothing, as no answer could then lead
  // anywhere.
  await expect.poll(() => count("createWithCrawler")).toBe(1)
  leave()
  made.resolve()
  // Lets the callbacks of the settled promise run first. Checked at once, the list would be empty
  // even if the page were about to move on.
  await new Promise((resolve) => setTimeout(resolve, 0))
  expect(moves).toEqual([])
})

it("opens the page for websites only where there is one", async () => {
  // No flags are given here, unlike in the test above, and the route leads back to the list of
  // libraries.
  const { moves } = await open({ libraries: [aLibrary()] }, <CrawlerConfigRoute />)
  await expect.poll(() => moves).toEqual(["/libraries"])
})
