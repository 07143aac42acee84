/*
 * Drives the router from createAppRouter through a memory history, against a service whose answers
 * are set up for each test. Each test calls `open`, which mounts the page and waits until the
 * router is idle, and then looks at the address, the text or the requests made. `withTabs` makes
 * the access that the surface gates decide on. Where something has to change after the start, a
 * test puts it into the router's context with `router.update`.
 */
import { createMemoryHistory, RouterProvider } from "@tanstack/react-router"
import { createTRPCClient, TRPCClientError, type TRPCLink } from "@trpc/client"
import { observable } from "@trpc/server/observable"
import { createTRPCOptionsProxy } from "@trpc/tanstack-react-query"
import { beforeAll, expect, it } from "vitest"
import type { CodeRouter } from "#shared/service/code/routes/CodeRouter.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { RpcRuntimeProvider, ipc } from "../../../base/rpc/index.ts"
import { ChatConversationNotFound, WorkConversationRoutePage } from "../../../places/chat/index.ts"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { ExampleAccount } from "../../../service/account/examples/ExampleAccount.tsx"
import type { Access, AppSettings } from "../../../service/account/index.ts"
import { AppNavigationProvider } from "../../../service/navigation/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { createAppRouter } from "./createAppRouter.ts"
import { useHostNavigation } from "./useHostNavigation.ts"

// Half of the app, which each test would otherwise wait for.
beforeAll(async () => {
  await WorkConversationRoutePage.preload?.()
  await ChatConversationNotFound.preload?.()
})

/**
 * The code tab is off whatever is passed, so a test that needs it has to spread its own settings
 * over these.
 */
const withTabs = (...tabs: readonly ("chat" | "work")[]): Access => ({
  session: aSession(),
  servesChat: true,
  settings: {
    chatTabEnabled: { value: tabs.includes("chat") },
    codeTabEnabled: { value: false },
    workTabEnabled: { value: tabs.includes("work") },
    workAccessEnabled: { value: true }
  } as AppSettings
})

/**
 * Throws an error in the shape of a service reply, so that the code and the status can be read
 * from its `data`.
 */
const refuse = () => {
  const data = { code: "NOT_FOUND", httpStatus: 404 }
  const error = { code: -32004, message: "There is no such chat", data }
  throw TRPCClientError.from({ error })
}

async function open(
  path: string,
  access = withTabs("chat", "work"),
  landing: string | null = null,
  answers: Parameters<typeof answerService>[0] = {}
) {
  // The fixed answers come after the spread and win over a test's own of the same name. A
  // different session has to come in through `access`.
  answerService({
    ...answers,
    "chatWork.isMigrated": () => false,
    "chat.enabledFeatures": () => [],
    "settings.get": () => ({ appName: { value: null }, customLogo: { value: null } }),
    "user.session": () => access.session
  })
  // The address lives in this object and not in the browser, so tests compare `history.location`
  // and never the window's location.
  const history = createMemoryHistory({ initialEntries: [path] })
  const router = createAppRouter(
    { access, queryClient, procedureUtils, findLanding: async () => landing },
    history
  )
  // A component of its own, because `useHostNavigation` is a hook and can only be called while
  // rendering.
  function Page() {
    return (
      <AppNavigationProvider {...useHostNavigation(router)}>
        <RouterProvider router={router} />
      </AppNavigationProvider>
    )
  }
  await mount(
    <RpcRuntimeProvider runtime={ipc}>
      <ExampleAccount>
        <Page />
      </ExampleAccount>
    </RpcRuntimeProvider>
  )
  // Redirects are part of the loading, so the address is settled once the router is idle. What the
  // page itself reads may still be on its way, which is why the tests poll for text.
  await expect.poll(() => router.state.status, { timeout: 5000 }).toBe("idle")
  return { router, history, text: () => document.body.innerText }
}

it.each([
  { path: "/", leadsTo: "/work" },
  { path: "/?prompt=12&prompt=a%20b", leadsTo: "/work?prompt=12&prompt=a+b" },
  { path: "/chat", leadsTo: "/chat" },
  { path: "/chat", landing: "/work", leadsTo: "/work" },
  { path: "/chat", tabs: ["work"], leadsTo: "/work" },
  { path: "/code", leadsTo: "/work" }
] as const)("$path leads to $leadsTo", async ({ path, leadsTo, ...row }) => {
  const tabs = "tabs" in row ? row.tabs : (["chat", "work"] as const)
  // In the second row `prompt` is read as the texts "12" and "a b" and written back as
  // `prompt=12&prompt=a+b`: the number stays a text, and the space becomes a plus.
  const { history } = await open(path, withTabs(...tabs), "landing" in row ? row.landing : null)
  await expect.poll(() => history.location.href).toBe(leadsTo)
})

it.each(["/chat/x/y/z", "/code/project/session", "/nothing"])(
  "says at %s that nothing is there, and leads home",
  async (path) => {
    const { history, text } = await open(path)
    await expect.poll(text).toContain("Nothing is here")
    // The missing page shows at the address that was asked for, without a redirect. Only the click
    // on the link to "/" goes through the home route, which leads on to "/work".
    expect(history.location.href).toBe(path)
    document.querySelector<HTMLElement>("a[href='/']")!.click()
    await expect.poll(() => history.location.href).toBe("/work")
  }
)

it.each([
  { context: null, shown: "Nothing is here" },
  {
    context: {
      organizationId: aSession().organization.id,
      organizationName: "Tidewater",
      workspaceId: "other",
      workspaceName: "Harbour site"
    },
    shown: "Go to Harbour site"
  }
])("shows for a chat that cannot be read: $shown", async ({ context, shown }) => {
  // Both reads of the chat fail, so what is shown depends on `chat.privateContext` alone: null
  // gives the plain message, a workspace other than the current one gives the way there.
  const { text } = await open("/work/7", undefined, null, {
    "chat.byId": refuse,
    "message.all": refuse,
    "chat.privateContext": () => context
  })
  await expect.poll(text, { timeout: 5000 }).toContain(shown)
})

it("takes a chat for refused also while somebody asks for it again", async () => {
  // Held back until the second question is under way, so that the page has to decide while the
  // chat is being fetched again.
  const whereabouts = Promise.withResolvers<null>()
  let asked = 0
  const { text } = await open("/work/8", undefined, null, {
    "chat.byId": () => (asked++ === 0 ? refuse() : new Promise(() => {})),
    "message.all": refuse,
    "chat.privateContext": () => whereabouts.promise
  })
  // It is called off at the end.
  queryClient.fetchQuery(procedureUtils.chat.byId.queryOptions({ id: "8" })).catch(() => {})
  // The first question was refused and the second never settles. At 2 the query is loading again,
  // with the refusal as its only outcome so far.
  await expect.poll(() => asked).toBe(2)
  whereabouts.resolve(null)
  await expect.poll(text, { timeout: 5000 }).toContain("Nothing is here")
})

it("does not stay on the page before while a project is late", async () => {
  const { history, text } = await open("/nothing", undefined, null, {
    "project.byId": () => new Promise(() => {})
  })
  await expect.poll(text).toContain("Nothing is here")
  // The project never arrives, so the old text has to go before its data is there.
  history.push("/work/projects/9")
  await expect.poll(text).not.toContain("Nothing is here")
})

it("reads a coding session as soon as somebody points at a link to it", async () => {
  const { session, settings, servesChat } = withTabs("work")
  const on = { value: true }
  const access = {
    session,
    servesChat,
    settings: { ...settings, codeTabEnabled: on, oskaCodeWebEnabled: on }
  }
  // Opened at an address without a page, so that no coding session is read before the link is
  // pointed at.
  const { router } = await open("/nothing", access)
  const asked: string[] = []
  // Notes the path of each request and never answers. Both paths can therefore only turn up if the
  // messages are asked for without waiting for the session.
  const hear: TRPCLink<CodeRouter> =
    () =>
    ({ op }) =>
      observable(() => void asked.push(op.path))
  const client = createTRPCClient<CodeRouter>({ links: [hear] })
  const codeProcedures = createTRPCOptionsProxy<CodeRouter>({ client, queryClient })
  // The context is replaced as a whole, so the old one is spread in to keep `access` and the rest.
  router.update({ ...router.options, context: { ...router.options.context, codeProcedures } })
  void router.preloadRoute({ to: "/code/project/session" })
  await expect.poll(() => asked).toEqual(["sessions.byId", "sessions.messages"])
})

it("asks the gate again when the user may see less", async () => {
  const { router, history } = await open("/chat")
  expect(history.location.href).toBe("/chat")
  router.update({
    ...router.options,
    context: { ...router.options.context, access: withTabs("work") }
  })
  // New options alone do not run the gate. Invalidating runs `beforeLoad` again, which now finds
  // only the work tab and redirects.
  await router.invalidate()
  await expect.poll(() => history.location.href).toBe("/work")
})
