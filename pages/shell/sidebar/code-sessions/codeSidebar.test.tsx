/*
 * Runs the whole code sidebar in a browser against example services, and checks what a user sees,
 * focuses and is led to. The tests share a query client, local storage and one example of the
 * current address. Storage and address are reset before each test. Changes on the service's side
 * are made by hand and then told or invalidated, and the expectations poll until the sidebar has
 * caught up.
 */
import { beforeAll, beforeEach, expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { SivoInternalToaster } from "../../../base/design-system/index.ts"
import { ExampleCodeService } from "../../../service/code-procedures/examples/ExampleCodeService.tsx"
import { codeTrpcKeys } from "../../../service/code-procedures/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import { aCodeProject, ExampleSessions, sessionsCalled } from "../examples/aSessionService.ts"
import { answerForCodeSidebar, ExampleCodeSidebar } from "../examples/ExampleCodeSidebar.tsx"
import { place } from "../examples/ExampleSidebar.tsx"

// It loads on demand, which takes longer than one may wait for a row.
beforeAll(() => import("./CodeSidebarContent.tsx"), 60_000)

// Runs before each mount, so the sidebar finds the start address, empty storage and a viewport of
// known size.
beforeEach(async () => {
  answerForCodeSidebar()
  localStorage.clear()
  place.setState({ pathname: "/code", queryString: "" })
  await page.viewport(1200, 800)
})

const list = page.getByRole("navigation", { name: "Sessions" })
const row = (name: string) => list.getByRole("link", { name })
/**
 * Reads the titles in the order of the page. It takes the element with dir=auto and not the whole
 * link, so marks and other labels do not get into the result. A session with the very name of its
 * section would be filtered out too.
 */
const rowsIn = (section: string) =>
  list
    .getByRole("region", { name: section, exact: true })
    .getByRole("link")
    .elements()
    .map((link) => link.querySelector("[dir=auto]")?.textContent)
    // The project's own row stands above them.
    .filter((name) => name !== section)
/**
 * Undefined when the focus is on something without a title, such as a menu item or a text field.
 */
const focused = () => document.activeElement?.querySelector("[dir=auto]")?.textContent

/** Picks from the menu of the row that has the focus, by the key that stands beside the item. */
async function choose(item: string): Promise<void> {
  // Shift+F10 opens the context menu of whatever has the focus, so the wanted row must be focused
  // first.
  await userEvent.keyboard("{Shift>}{F10}{/Shift}")
  const picked = page.getByRole("menuitem", { name: item })
  await expect.element(picked).toBeVisible()
  // The last letter of the item's name is its key: "Mark as unread U" presses u. It is pressed
  // after the item is visible, as an open menu has to be there to take it.
  await userEvent.keyboard(item.slice(-1).toLowerCase())
}

it("says that folders are on their way, and shows them once their runtime has started", async () => {
  let hasStarted = false
  // The answers read hasStarted at every request, so the same service first lacks the folder and
  // later has it.
  const service = new ExampleCodeService({
    "projects.list": () => ({
      items: hasStarted ? [aCodeProject("shop")] : [],
      nextCursor: null,
      ...(!hasStarted && { foldersMissing: "coming" })
    }),
    "sessions.list": () => ({ items: [], nextCursor: null }),
    "sessions.listPinned": () => ({ items: [], nextCursor: null })
  })
  await mount(<ExampleCodeSidebar service={service} />)
  const notice = page.getByText("Your folders are still on their way.")
  await expect.element(notice).toBeVisible()
  hasStarted = true
  const data = { source: "local", isReachable: true } as const
  // Changing the variable alone does not make the sidebar ask again. This event tells it that the
  // source has changed.
  service.notify({ type: "source_changed", id: "started", timestamp: 0, data })
  await expect.element(row("shop")).toBeVisible()
  await expect.element(notice).not.toBeInTheDocument()
})

it("has the sessions that were begun without a project, and no heading while there are none", async () => {
  let titles: readonly string[] = []
  // The answer depends on the project asked for: shop stays empty throughout, and the default
  // project takes whatever titles holds at that moment.
  const service = new ExampleCodeService({
    "projects.list": () => ({ items: [aCodeProject("shop")], nextCursor: null }),
    "projects.getSystemDefault": () => ({ ...aCodeProject("default"), isDefault: true }),
    "sessions.list": ({ projectId }: { projectId: string }) => ({
      items: sessionsCalled(projectId, projectId === "default" ? titles : []),
      nextCursor: null
    }),
    "sessions.listPinned": () => ({ items: [], nextCursor: null })
  })
  await mount(<ExampleCodeSidebar service={service} />)
  await expect.element(row("shop")).toBeVisible()
  // Waits for both questions, one for shop and one for the default project. Before that the
  // heading would be missing just because nothing had been asked yet.
  await expect.poll(() => service.asked.filter((path) => path === "sessions.list")).toHaveLength(2)
  await expect.element(row("No project")).not.toBeInTheDocument()
  titles = ["First steps"]
  // Marks the lists as out of date, so that they are read again and find the new title.
  await queryClient.invalidateQueries(codeTrpcKeys.sessions.list.pathFilter())
  await expect.poll(() => rowsIn("No project")).toEqual(["First steps"])
})

it("pins, renames, moves, archives and deletes by keys alone", async () => {
  // The examples use titles as ids, so startedBySessionId names the row "Pictures". "Smaller ones"
  // is expected right below it.
  const sessions = new ExampleSessions(
    [aCodeProject("shop"), aCodeProject("stock")],
    [
      ...sessionsCalled("shop", ["Cut-off", "Postcode", "Gift note", "Pictures"]),
      ...sessionsCalled("shop", ["Smaller ones"], {
        startedBySessionId: "Pictures",
        bumpedAt: "2026-04-08T08:00:00.000Z"
      })
    ]
  )
  await mount(<ExampleCodeSidebar service={sessions.service} />)
  await expect
    .poll(() => rowsIn("shop"))
    .toEqual(["Cut-off", "Postcode", "Gift note", "Pictures", "Smaller ones"])

  // The fourth Tab reaches the rows, which are moved through by arrows from there. ArrowDown then
  // goes from the project's row to its first session.
  await userEvent.keyboard("{Tab}{Tab}{Tab}{Tab}{ArrowDown}")
  await expect.poll(focused).toBe("Cut-off")
  await choose("Pin P")
  await expect.poll(() => rowsIn("Pinned")).toEqual(["Cut-off"])
  // The pinned row has left this list, and the focus goes to the one that followed it and not
  // along to the other section.
  await expect.poll(focused).toBe("Postcode")
  await choose("Mark as unread U")
  // Marking as unread moves nothing, so the focus must come back to the same row.
  await expect.poll(focused).toBe("Postcode")
  // From Postcode past Gift note to Pictures.
  await userEvent.keyboard("{ArrowDown}{ArrowDown}")
  await expect.poll(focused).toBe("Pictures")

  await choose("Rename R")
  await expect.element(page.getByRole("textbox")).toHaveFocus()
  await userEvent.keyboard("Small pictures{Enter}")
  // The text field has gone, and the row has the focus again under its new name.
  await expect.poll(focused).toBe("Small pictures")

  // What came of it goes along.
  await choose("Archive A")
  // Archiving a session that has started others asks first, and names what goes along.
  const question = page.getByRole("alertdialog")
  await expect.element(question.getByText(/goes along: “Smaller ones”/)).toBeVisible()
  // Tab leads to the button that confirms, and Enter presses it.
  await userEvent.keyboard("{Tab}{Enter}")
  // Both have gone, the renamed session and the one it had started.
  await expect.poll(() => rowsIn("shop")).toEqual(["Postcode", "Gift note"])
  // It was the last one of its project with nothing of its own left below, so here the focus goes
  // up to Gift note.
  await expect.poll(focused).toBe("Gift note")
  await userEvent.keyboard("{ArrowUp}")
  await expect.poll(focused).toBe("Postcode")
  await choose("Delete D")
  await page.getByRole("button", { name: "Delete session" }).click()
  await expect.poll(() => rowsIn("shop")).toEqual(["Gift note"])

  // Dropping a session on the row of another project moves it there. The link's name holds the
  // project and, after it, "main".
  await row("Done Gift note").dropTo(list.getByRole("link", { name: "stock main" }))
  await expect.poll(() => rowsIn("stock")).toEqual(["Gift note"])
}, 60_000)

it("leads to the agents, to a new session of one, and back", async () => {
  answerForCodeSidebar({ hasAgents: true })
  const sessions = new ExampleSessions([aCodeProject("shop")], [])
  await mount(<ExampleCodeSidebar service={sessions.service} />)
  await page.getByRole("button", { name: "Agents" }).click()
  expect(place.getState().pathname).toBe("/code/agents")
  // The agent's name has a space, written %20 in the address. The button must lead to the same
  // encoded form, without the project and session behind it.
  place.setState({ pathname: "/agents/night%20owl/shop/Cut-off", queryString: "" })
  await page.getByRole("button", { name: /^New session/ }).click()
  expect(place.getState().pathname).toBe("/agents/night%20owl")
  await page.getByRole("button", { name: "Back to agents" }).click()
  expect(place.getState().pathname).toBe("/code/agents")
})

it("asks little for many sessions, and keeps their order under the pointer", async () => {
  const titles = Array.from({ length: 100 }, (_, index) => `Session ${index}`)
  const sessions = new ExampleSessions([aCodeProject("shop")], sessionsCalled("shop", titles))
  await mount(<ExampleCodeSidebar service={sessions.service} />)
  await list.getByRole("button", { name: "Show all sessions" }).click()
  await expect.poll(() => rowsIn("shop").at(-1)).toBe("Session 99")
  // A hundred sessions take one request for their list and none for each row. The paths are sorted
  // because their order may vary, and a path asked twice would stand here twice.
  expect(sessions.service.asked.toSorted()).toEqual([
    "pendingAsks.list",
    "projectLinks.resolveRoot",
    "projects.getSystemDefault",
    "projects.list",
    "sessions.list",
    "sessions.listPinned"
  ])

  // While the pointer rests on a row, the order that is seen must hold still.
  await row("Done Session 1").hover()
  const bumpedAt = new Date().toISOString()
  sessions.tell("Session 5", { bumpedAt, status: "active" })
  const mark = list.getByRole("progressbar", { name: "At work" })
  // The mark proves that the change has arrived. Without this wait the old order could be found
  // merely because nothing had happened yet.
  await expect.element(mark).toBeVisible()
  expect(rowsIn("shop").slice(0, 3)).toEqual(["Session 0", "Session 1", "Session 2"])

  // Once the pointer has left the list, the newest bump takes effect and Session 5 comes first.
  await page.getByText("page").hover()
  await expect
    .poll(() => rowsIn("shop").slice(0, 3))
    .toEqual(["Session 5", "Session 0", "Session 1"])
}, 60_000)

// The same steps for a session of a project and for one of an agent, which differ in their
// addresses.
it.each([
  { whose: "project", fields: {}, home: "/code/shop", page: "/code/shop/Postcode" },
  {
    whose: "agent",
    fields: { agentName: "owl" },
    home: "/agents/owl",
    page: "/agents/owl/shop/Postcode"
  }
])("leads from an archived session to its $whose, and takes it back", async (its) => {
  // The parameter stays whole as "its", since its field page is an address and would otherwise
  // hide the page of the browser.
  const sessions = new ExampleSessions(
    [aCodeProject("shop")],
    sessionsCalled("shop", ["Cut-off", "Postcode", "Gift note"], its.fields)
  )
  // The session to be archived is the open one, so archiving must also lead away from its page.
  place.setState({ pathname: its.page, queryString: "" })
  await mount(
    <>
      <ExampleCodeSidebar service={sessions.service} />
      <SivoInternalToaster />
    </>
  )
  await expect.element(row("Done Postcode")).toBeVisible()
  const entry = row("Done Postcode").element()
  // The locator gives an Element, whose type has no focus(). The check narrows it.
  if (entry instanceof HTMLElement) entry.focus()
  await choose("Archive A")
  await expect.poll(() => place.getState().pathname).toBe(its.home)
  await expect.poll(() => rowsIn("shop")).toEqual(["Cut-off", "Gift note"])
  // The newest stands first. Others may be left from earlier tests.
  await page.getByRole("button", { name: "Undo" }).first().click()
  // Postcode returns to its old place between the two, not to the end.
  await expect.poll(() => rowsIn("shop")).toEqual(["Cut-off", "Postcode", "Gift note"])
})

it("says how a pull request stands, and opens it elsewhere with a key held", async () => {
  const sessions = new ExampleSessions([aCodeProject("shop")], sessionsCalled("shop", ["Cut-off"]))
  await mount(<ExampleCodeSidebar service={sessions.service} />)
  await expect.element(row("Done Cut-off")).toBeVisible()
  // Writes the artifacts straight into the cache, under the key that belongs to this session,
  // because the row's mark reads from there.
  queryClient.setQueryData(codeTrpcKeys.sessions.listArtifacts.queryKey({ sessionId: "Cut-off" }), {
    artifacts: [
      {
        id: "a",
        sessionId: "Cut-off",
        kind: "pull_request",
        provider: "github",
        externalKey: "shop/7",
        externalUrl: "https://github.com/oska/shop/pull/7",
        discoveredAt: "2026-04-08T09:00:00.000Z",
        viewedAt: null,
        details: { pullRequestNumber: 7, state: "open", checks: "failed" }
      }
    ],
    nextCursor: null
  })
  // The row's name is made of its mark, its title and the label of the pull request mark, in this
  // order.
  const entry = row("Done Cut-off 1 pull request: Checks failed")
  await expect.element(entry).toBeVisible()

  // Hovering brings up the card with the links. This artifact has no title of its own, so the link
  // starts with the fallback "Pull request #7" and goes on with the detail line.
  await entry.hover()
  const link = page.getByRole("link", { name: "Pull request #7 #7 · Checks failed" })
  // Ctrl or Meta, whichever the platform uses for it. Either one takes the way to the opposite
  // side.
  await link.click({ modifiers: ["ControlOrMeta"] })
  // The example keeps the query within pathname here, so the whole address is compared.
  await expect
    .poll(() => place.getState().pathname)
    .toBe("/code/shop/Cut-off?artifact=a&artifact_target=opposite")
})

it("has a session back at once when the service does not archive it", async () => {
  let isAsked = false
  const service = new ExampleCodeService({
    "projects.list": () => ({ items: [aCodeProject("shop")], nextCursor: null }),
    "sessions.list": () => ({
      items: sessionsCalled("shop", ["Cut-off", "Postcode", "Gift note"]),
      nextCursor: null
    }),
    "sessions.listPinned": () => ({ items: [], nextCursor: null }),
    "sessions.setArchived": async () => {
      // Checked inside the service's answer: the row must have gone while the request is still
      // under way. If it stays, this throws and isAsked remains false.
      await expect.poll(() => rowsIn("shop")).toEqual(["Cut-off", "Gift note"])
      isAsked = true
      // The refusal, after which the row has to return to its old place.
      throw new Error("Not now")
    }
  })
  await mount(<ExampleCodeSidebar service={service} />)
  await expect.element(row("Done Postcode")).toBeVisible()
  await row("Done Gift note").hover()
  await userEvent.keyboard("{Tab}{Tab}{Tab}{Tab}{ArrowDown}{ArrowDown}")
  await expect.poll(focused).toBe("Postcode")
  await choose("Archive A")
  // Separates the two states. The list looks the same before archiving and after the refusal, so
  // the last check would prove nothing without this one.
  await expect.poll(() => isAsked).toBe(true)
  await expect.poll(() => rowsIn("shop")).toEqual(["Cut-off", "Postcode", "Gift note"])
})
