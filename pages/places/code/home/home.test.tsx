/*
 * Drives the whole home in a real browser, from choosing a project to the session that a message
 * begins. Each test makes a service with codeServiceWith, replaces the answers that it is about,
 * mounts ExampleHome and then acts by keyboard and by accessible names. Tests of a restart mount
 * twice: the user stays the same within a test, so stored choices survive, while
 * queryClient.clear() drops what was read from the service. Flags such as hasStarted are read at
 * each request, so changing one changes the next answer.
 */
import { TRPCClientError } from "@trpc/client"
import { beforeEach, expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { codeSessionPath } from "#shared/desktop/navigation/index.ts"
import type { NewSession } from "#shared/service/code/sessions.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { SivoInternalToaster } from "../../../base/design-system/index.ts"
import {
  getOptimisticSessionId,
  createOptimisticSession
} from "../../../coding/session-records/index.ts"
import { codeTrpcKeys } from "../../../service/code-procedures/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import {
  aCloudProject,
  aFolderProject,
  answerForHome,
  codeServiceWith,
  ExampleHome
} from "./examples/ExampleHome.tsx"

// Runs once per test and not per mount, so a second mount in the same test still belongs to the
// same user.
beforeEach(() => answerForHome())

const field = page.getByRole("textbox", { name: "Message" })
const picker = page.getByRole("combobox", { name: /^Project: / })
/**
 * Takes a pattern too, because the id of an optimistic session isn't known before the message is
 * sent.
 */
const session = (id: string | RegExp) =>
  page.getByRole("heading", { name: typeof id === "string" ? `Session ${id}` : id })
const chooseFolder = async () => "/home/nora/label-printer"
const folders = [aFolderProject("creamery-shop"), aFolderProject("stock-api")]

it("begins in a folder that was picked just now, and shows the session before it is made", async () => {
  const requests: unknown[] = []
  // Holds the answer back until the test lets it go, so the optimistic session stays on screen
  // long enough to be seen.
  const { promise: isAnswered, resolve: answer } = Promise.withResolvers<void>()
  const service = codeServiceWith([], {
    "sessions.create": async (request: { projectId: string; idempotencyKey: string }) => {
      requests.push(request)
      await isAnswered
      return {
        ...createOptimisticSession(request.projectId, request.idempotencyKey, "local"),
        id: "made"
      }
    }
  })
  await mount(<ExampleHome service={service} chooseFolder={chooseFolder} />)
  await page.getByRole("button", { name: "Choose a folder on this computer" }).click()
  await expect.element(picker).toHaveAccessibleName("Project: label-printer")
  await field.click()
  await userEvent.keyboard("Fix the failing test{Enter}")
  await expect.element(session(/^Session optimistic-/)).toBeVisible()
  // Has to come after the optimistic heading was found; answered earlier, the made session could
  // take its place before the check.
  answer()
  await expect.element(session("made")).toBeVisible()
  // Compares just the named fields, but the arrays must be equally long, so a second request would
  // fail here as well.
  expect(requests).toMatchObject([
    {
      projectId: "/home/nora/label-printer",
      content: [{ type: "text", text: "Fix the failing test" }]
    }
  ])
})

it("gives the message back when the session is not made", async () => {
  const service = codeServiceWith(folders, {
    "sessions.create": () => {
      throw new Error("No room")
    }
  })
  await mount(<ExampleHome service={service} chooseFolder={chooseFolder} />)
  await field.click()
  await userEvent.keyboard("Fix the failing test{Enter}")
  // Seeing the session first proves that the home was left, so the text found next was given back
  // and didn't just stay in the field.
  await expect.element(session(/^Session optimistic-/)).toBeVisible()
  await expect.element(field).toHaveTextContent("Fix the failing test")
})

it("begins a session of the agent whose page it is, and leads back there when it is not made", async () => {
  const requests: unknown[] = []
  const service = codeServiceWith([aCloudProject()], {
    "sessions.create": (request) => {
      requests.push(request)
      throw new Error("No room")
    }
  })
  // The name is encoded in the address and has to be readable on the page and in the request:
  // "night%20owl" becomes "night owl".
  await mount(<ExampleHome service={service} href="/agents/night%20owl" chooseFolder={null} />)
  await expect.element(page.getByText("night owl")).toBeVisible()
  await field.click()
  await userEvent.keyboard("Fix the failing test{Enter}")
  await expect.element(session(/^Session optimistic-/)).toBeVisible()
  await expect.element(field).toHaveTextContent("Fix the failing test")
  // The agent's name is checked a second time because the plain home would show the returned
  // message just as well.
  await expect.element(page.getByText("night owl")).toBeVisible()
  expect(requests[0]).toMatchObject({ agentName: "night owl", hostKind: "cloud-sandbox" })
})

it("tells that a goal is too long", async () => {
  // Names the refused field in inputIssues, which sets this apart from other bad requests.
  const refusal = { code: "BAD_REQUEST", inputIssues: [{ path: ["objective"] }] }
  const service = codeServiceWith(folders, {
    "sessions.create": () => {
      // Builds the error class that the tRPC client throws for a server's answer. The cast is
      // needed because the object is just a part of a full error response.
      throw TRPCClientError.from({ error: { code: -32600, message: "", data: refusal } } as never)
    }
  })
  await mount(
    <>
      <ExampleHome service={service} chooseFolder={chooseFolder} />
      <SivoInternalToaster />
    </>
  )
  await field.click()
  await userEvent.keyboard("/goal Find the slow query{Enter}")
  // The comma is optional, so the limit is found as "4,000" and as "4000".
  await expect.element(page.getByText(/4,?000/)).toBeVisible()
})

it("asks for the same words under the same key while nobody knows whether they have begun", async () => {
  // Sending again under a known key overwrites its entry, so the size of the map is the number of
  // different keys.
  const asked = new Map<string, string>()
  let isAway = true
  const service = codeServiceWith(folders, {
    "sessions.create": ({ projectId, idempotencyKey, content: [part] }: NewSession) => {
      asked.set(idempotencyKey, part?.type === "text" ? part.text : "")
      if (isAway) throw new Error("Away")
      return { ...createOptimisticSession(projectId, idempotencyKey, "local"), id: "made" }
    }
  })
  await mount(<ExampleHome service={service} chooseFolder={chooseFolder} />)
  await field.click()
  // Three sends: the first words fail and come back, Enter alone sends them again, and " now" is
  // typed behind them and sent. The first two share a key and the third has a new one, which
  // leaves two entries.
  for (const words of ["Find the slow query", "", " now"]) {
    isAway = words !== " now"
    await userEvent.keyboard(`${words}{Enter}`)
    await expect.element(session(isAway ? /^Session optimistic-/ : "made")).toBeVisible()
    // Waits for the words to come back; otherwise the next round would press Enter in an empty
    // field.
    if (isAway) await expect.element(field).toHaveTextContent("Find the slow query")
  }
  expect([...asked.values()]).toEqual(["Find the slow query", "Find the slow query now"])
})

it("reads the projects again when that has failed", async () => {
  // Fails the first read and answers those after it, so the projects appear once they are asked
  // for again.
  let hasFailed = false
  const service = codeServiceWith([], {
    "projects.list": () => {
      if (hasFailed) return { items: folders, nextCursor: null }
      hasFailed = true
      throw new Error("Away")
    }
  })
  await mount(<ExampleHome service={service} chooseFolder={null} />)
  await page.getByRole("button", { name: "Try again" }).click()
  await expect.element(picker).toHaveAccessibleName("Project: creamery-shop")
})

it("does what a link asks for, once, and finds the chosen project again", async () => {
  const service = codeServiceWith(folders)
  // Both requests are in one address. The draft waits until select_project is gone from it, so the
  // search opens first; each plus sign is read as a space.
  const href = "/code?select_project=now&draft=Find+the+slow+query"
  const close = await mount(<ExampleHome service={service} href={href} chooseFolder={null} />)
  const search = page.getByRole("combobox", { name: "Search projects" })
  await expect.element(search).toHaveFocus()
  await userEvent.keyboard("stock{Enter}")
  await expect.element(picker).toHaveAccessibleName("Project: stock-api")
  await expect.element(field).toHaveFocus()
  await expect.element(field).toHaveTextContent("Find the slow query")
  // The search would open again if its parameter were still in the address.
  await expect.element(search).not.toBeInTheDocument()
  close()
  // This address asks for nothing, so stock-api can only come from the remembered choice; without
  // one, the first folder would be shown.
  await mount(<ExampleHome service={service} chooseFolder={null} />)
  await expect.element(picker).toHaveAccessibleName("Project: stock-api")
})

it("keeps the place of a message for the folder that was chosen, until its runtime runs", async () => {
  // True is the time before the restart, when the folders are listed. False is the time after it,
  // when just a cloud project is listed and more is said to be coming.
  let hasStarted = true
  const service = codeServiceWith([], {
    "projects.list": () =>
      hasStarted
        ? { items: folders, nextCursor: null }
        : { items: [aCloudProject()], nextCursor: null, foldersMissing: "coming" },
    "projects.byId": () => {
      throw new Error("Its runtime still starts")
    }
  })
  const close = await mount(<ExampleHome service={service} chooseFolder={null} />)
  await picker.click()
  await userEvent.keyboard("creamery{Enter}")
  await expect.element(picker).toHaveAccessibleName("Project: creamery-shop")
  close()
  // Without this the second mount could find the folder in the cache and never meet the runtime
  // that still starts.
  queryClient.clear()
  hasStarted = false
  await mount(<ExampleHome service={service} chooseFolder={null} />)
  // The field is also absent right after mounting. Waiting for the lookup makes its absence below
  // mean that the home holds back, and not that it hasn't rendered yet.
  await expect.poll(() => service.asked.filter((path) => path === "projects.byId")).toHaveLength(1)
  await expect.element(field).not.toBeInTheDocument()
  hasStarted = true
  // Reads just the list again. It now contains creamery-shop, so the held choice can be shown.
  await queryClient.invalidateQueries(codeTrpcKeys.projects.list.pathFilter())
  await expect.element(picker).toHaveAccessibleName("Project: creamery-shop")
})

it("leaves a project that somebody else has deleted", async () => {
  // Both answers below read this variable at each call, so assigning a shorter list deletes a
  // project for them.
  let projects = folders
  // The code NOT_FOUND says that the project is gone. A plain error, as in the test before, leaves
  // the choice standing.
  const notFound = { error: { code: -1, message: "Gone", data: { code: "NOT_FOUND" } } }
  const service = codeServiceWith([], {
    "projects.list": () => ({ items: projects, nextCursor: null }),
    "projects.byId": ({ id }: { id: string }) => {
      const project = projects.find((each) => each.id === id)
      if (!project) throw TRPCClientError.from(notFound as never)
      return project
    }
  })
  await mount(<ExampleHome service={service} chooseFolder={null} />)
  await picker.click()
  await userEvent.keyboard("stock{Enter}")
  await expect.element(picker).toHaveAccessibleName("Project: stock-api")
  projects = folders.slice(0, 1)
  // Covers the list and the single project together, so neither keeps showing stock-api from the
  // cache.
  await queryClient.invalidateQueries(codeTrpcKeys.projects.pathFilter())
  await expect.element(picker).toHaveAccessibleName("Project: creamery-shop")
})

it("opens the dialog for a new project when it is asked to", async () => {
  const service = codeServiceWith(folders)
  await mount(<ExampleHome service={service} href="/code?new_project=now" chooseFolder={null} />)
  await expect.element(page.getByRole("dialog", { name: "New project" })).toBeVisible()
})

// Both cases open the same address; they differ in whether the list of sessions has one made under
// the key "k".
it.each([
  { when: "was made", made: [{ ...createOptimisticSession("p", "k", "local"), id: "made" }] },
  { when: "was not made", made: [] }
])("leads on from the address of a session that $when before a restart", async ({ made }) => {
  const service = codeServiceWith(folders, {
    "sessions.list": () => ({ items: made, nextCursor: null })
  })
  // The optimistic id is derived from the key "k", so the address can be matched with the session
  // made under that key, though its id is now "made".
  const href = `/code/p/${getOptimisticSessionId("k")}`
  await mount(<ExampleHome service={service} href={href} chooseFolder={null} />)
  await expect.element(made.length > 0 ? session("made") : field).toBeVisible()
})

it("has room for the next message while the first one is on its way, and gives that back", async () => {
  // Only the rejecting half is taken, since this request is meant to hang and then fail.
  const { promise: isAnswered, reject: fail } = Promise.withResolvers<never>()
  const service = codeServiceWith(folders, { "sessions.create": () => isAnswered })
  await mount(<ExampleHome service={service} chooseFolder={chooseFolder} />)
  await field.click()
  await userEvent.keyboard("Fix the failing test{Enter}")
  await page.getByRole("link", { name: "New session" }).click()
  await field.click()
  await userEvent.keyboard("And the next")
  await expect.element(field).toHaveTextContent("And the next")
  fail(new Error("No room"))
  // The returned message goes before the words typed meanwhile, and neither is lost. They are two
  // pieces of text, so the content reads on without a space between them.
  await expect.element(field).toHaveTextContent("Fix the failing testAnd the next")
})

it("picks the project whose name was typed", async () => {
  await mount(<ExampleHome service={codeServiceWith(folders)} chooseFolder={chooseFolder} />)
  await picker.click()
  await userEvent.keyboard("stock{Enter}")
  await expect.element(picker).toHaveAccessibleName("Project: stock-api")
})

it("leads to the session that a link names alone, or says that there is none", async () => {
  const service = codeServiceWith(folders, {
    "sessions.byId": ({ id }: { id: string }) => {
      // The space in the id checks that it survives the way through the address. The session's
      // project, "shop", isn't among the folders, so the project has to come from the session.
      if (id === "cheese log") return { ...createOptimisticSession("shop", "1", "local"), id }
      const data = { code: "NOT_FOUND", httpStatus: 404 }
      throw TRPCClientError.from({ error: { code: -32004, message: "", data } } as never)
    }
  })
  const unmount = await mount(
    <ExampleHome service={service} chooseFolder={null} href={codeSessionPath("cheese log")} />
  )
  await expect.element(session("cheese log")).toBeVisible()
  unmount()
  await mount(<ExampleHome service={service} chooseFolder={null} href={codeSessionPath("gone")} />)
  await expect.element(page.getByText("Nothing is here")).toBeVisible()
})

/**
 * Matches the start of the name, so the button is found whatever is chosen in it.
 */
const rights = page.getByRole("button", { name: /^What the assistant may do/ })
const workplace = page.getByRole("button", { name: /^Where it works/ })

async function choose(control: typeof rights, name: RegExp): Promise<void> {
  await control.click()
  await page.getByRole("menuitemradio", { name }).click()
}

/**
 * Waits until the picker names the project, so the next step can't act on the one before.
 */
async function chooseProject(name: string): Promise<void> {
  await picker.click()
  await userEvent.keyboard(`${name}{Enter}`)
  await expect.element(picker).toHaveAccessibleName(`Project: ${name}`)
}

it("lets an agent do everything only in the project and at the place that it was allowed for", async () => {
  const service = codeServiceWith([...folders, aCloudProject({ name: "market-stall" })])
  await mount(<ExampleHome service={service} chooseFolder={chooseFolder} />)
  await chooseProject("market-stall")
  await choose(rights, /^Do everything/)
  await expect.element(rights).toHaveTextContent("Do everything")
  await chooseProject("stock-api")
  // The permission was given in market-stall, so another project starts again from asking.
  await expect.element(rights).toHaveTextContent("Ask first")
  await chooseProject("market-stall")
  // Coming back finds the permission again: it was kept for that project and not dropped by the
  // change.
  await expect.element(rights).toHaveTextContent("Do everything")
  await choose(workplace, /^On this computer/)
  // The project is the same but the place is new, so the permission from the cloud doesn't count
  // here.
  await expect.element(rights).toHaveTextContent("Ask first")
  await choose(rights, /^Do everything/)
  await expect.element(rights).toHaveTextContent("Do everything")
  await choose(workplace, /^In a copy of its own/)
  // Allowing everything on this computer doesn't carry over to a copy either.
  await expect.element(rights).toHaveTextContent("Ask first")
})

/**
 * Its inferred return type is never, so it fits wherever an answer of some type is expected.
 */
const refuse = () => {
  throw new Error("Away")
}

it("gives no session back that may have begun with more rights than are chosen now", async () => {
  // Keeps the policy under the key of its request. If both sends had the same key, the second
  // would overwrite the first and just "ask" would be left.
  const asked = new Map<string, string | undefined>()
  const service = codeServiceWith(folders, {
    "sessions.create": ({ idempotencyKey, config }: NewSession) => {
      asked.set(idempotencyKey, config?.approvalPolicy)
      return refuse()
    }
  })
  await mount(<ExampleHome service={service} chooseFolder={null} />)
  await choose(rights, /^Do everything/)
  await field.click()
  await userEvent.keyboard("Fix the failing test{Enter}")
  await expect.element(session(/^Session optimistic-/)).toBeVisible()
  await expect.element(field).toHaveTextContent("Fix the failing test")
  await choose(rights, /^Ask first/)
  await field.click()
  // The words are unchanged from the first send, so the new key is due to the changed rights
  // alone.
  await userEvent.keyboard("{Enter}")
  await expect.poll(() => [...asked.values()]).toEqual(["full", "ask"])
})

// The two ways in which a folder's capabilities can be missing after a restart: the request fails,
// or it succeeds and says "unavailable".
it.each([
  { when: "nobody answers", readLocal: refuse },
  { when: "its runtime still starts", readLocal: () => "unavailable" }
])("keeps to the copy and the rights that were chosen for a folder while $when", async (its) => {
  const requests: NewSession[] = []
  let hasStarted = true
  const service = codeServiceWith(folders, {
    "hosts.capabilities": () => ({
      local: hasStarted ? "worktree" : its.readLocal(),
      supportsMcpServerApps: true,
      supportsAnnotations: true
    }),
    "sessionConfig.listApprovalPolicies": () =>
      hasStarted ? { activeApprovalPolicy: "full", approvalPolicies: ["ask", "full"] } : refuse(),
    "sessions.create": (request: NewSession) => {
      requests.push(request)
      throw new Error("No room")
    }
  })
  const close = await mount(<ExampleHome service={service} chooseFolder={null} />)
  await choose(workplace, /^In a copy of its own/)
  await choose(rights, /^Ask first/)
  // The order matters: the home is closed and the cache emptied before the service changes, so the
  // second mount starts with the stored choices and none of the earlier answers.
  close()
  queryClient.clear()
  hasStarted = false
  await mount(<ExampleHome service={service} chooseFolder={null} />)
  await field.click()
  await userEvent.keyboard("Fix the failing test{Enter}")
  // Before the restart the service named "full" as the active policy, so "ask" can only be what
  // the user chose. Polling gives the request time to arrive after Enter.
  await expect
    .poll(() => requests)
    .toMatchObject([{ worktree: { kind: "auto" }, config: { approvalPolicy: "ask" } }])
})
