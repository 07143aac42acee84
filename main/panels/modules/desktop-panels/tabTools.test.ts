/*
 * Runs the desktop panel tools from call to result against two small modules and a window that
 * gives a fixed answer. The notes module has no opener, so its panels go to the page as tabs; the
 * browser module opens its own panels and tells metadata. The use helper returns the tool's result
 * along with the requests that the page got, so a test can also show that nothing was asked. The
 * last group reads the permissions of agent tools.
 */
import { it } from "@effect/vitest"
import { Effect, Schema } from "effect"
import { RpcGroup } from "effect/rpc"
import { expect } from "vitest"
import { defineOskaModule } from "#shared/desktop/modules/index.ts"
import { OskaModuleAgentToolError } from "../agent-tools/OskaModuleAgentToolError.ts"
import { callTool } from "../fixtures/callTool.ts"
import { moduleHostsOf } from "../fixtures/moduleHostsOf.ts"
import { defineOskaModuleHost } from "../OskaModuleHost.ts"
import { OskaModuleHosts } from "../OskaModuleHosts.ts"

const panel = { title: "title", location: "right", allowMultiple: true } as const
const module = { scopes: ["session"], rpc: RpcGroup.make(), commands: {} } as const

/**
 * One panel takes an input and one takes none, which gives the kinds notes and notes/list, and
 * both forms in the list of kinds.
 */
const notes = defineOskaModule({
  ...module,
  id: "notes",
  panels: { notes: { ...panel, input: Schema.Struct({ noteId: Schema.String }) }, list: panel }
})
/** Opens its pages by itself, and not all of them. */
const browser = defineOskaModule({ ...module, id: "browser", panels: { browser: panel } })

const hosts = [
  defineOskaModuleHost({
    module: notes,
    start: () => Effect.succeed({ rpc: notes.rpc.toLayer({}) })
  }),
  defineOskaModuleHost({
    module: browser,
    panels: { opener: {} },
    agentTools: [
      { name: "read", description: "Reads", input: Schema.Struct({}), output: Schema.Json }
    ],
    start: () =>
      Effect.succeed({
        rpc: browser.rpc.toLayer({}),
        panelOpener: {
          // The input "blocked" shows that a module's own error code reaches the agent. Other
          // inputs succeed with a title of 9999 characters, so that the cut to 500 can be seen.
          open: ({ input }) =>
            input === "blocked"
              ? Effect.fail(new OskaModuleAgentToolError({ code: "blocked", message: "Not there" }))
              : Effect.succeed({
                  target: "app",
                  instanceId: "own",
                  metadata: { title: "x".repeat(9999) }
                })
        },
        agentTools: {
          calls: { read: () => Effect.succeed("page") },
          // The session "broken" makes the resolver fail with a plain string, which has to end as
          // an empty permission.
          resolvePermission: (toolName, _, { rootSessionId }) =>
            rootSessionId === "broken" ? Effect.fail("fault") : Effect.succeed({ target: toolName })
        },
        // Tells of instance 1 only, so that instance 2 falls back to loaded false.
        readTabMetadata: () => Effect.succeed(new Map([["1", { url: "https://a.test" }]]))
      })
  })
]

const aTab = (tab: object) => ({
  instanceId: "1",
  kind: "notes",
  title: "Notes",
  groupId: "g",
  position: 0,
  visible: true,
  focused: false,
  ...tab
})
/**
 * The emoji takes two UTF-16 units, so the first title is 501 units long and a cut at 500 would
 * split the pair; the expected title keeps just the 499 letters.
 */
const tabs = [
  aTab({ title: `${"x".repeat(499)}😀` }),
  aTab({ kind: "browser" }),
  aTab({ kind: "browser", instanceId: "2", visible: false })
]

/** Runs a tool for the conversation "a", in a window that answers so. */
const use = (tool: string, input: unknown, answer: unknown) => {
  const asked: unknown[] = []
  const answerTabs = (request: unknown) => {
    asked.push(request)
    return answer
  }
  // A module that does not run tells nothing of its tabs.
  const result = Effect.andThen(callTool("browser.read"), callTool(`desktop-panels.${tool}`, input))
  return Effect.map(Effect.provide(result, moduleHostsOf({ hosts, answerTabs })), (result) => ({
    result,
    asked
  }))
}

const listed = { status: "ok", view: "layout", tabs }
const invalidList = {
  error: {
    code: "invalid_params",
    message: "Expected optional kind (string or non-empty string array) and visibleOnly boolean"
  }
}

it.effect("lists the tabs, with what their modules tell", () =>
  Effect.gen(function* () {
    const { result } = yield* use("list_tabs", {}, listed)
    // The notes module has no readTabMetadata, so its tab gets no metadata key at all. The two
    // browser tabs show both other cases: instance 1 with what was told, instance 2 with the
    // fallback.
    expect(result).toEqual({
      output: {
        view: "layout",
        tabs: [
          { ...tabs[0], title: "x".repeat(499) },
          { ...tabs[1], metadata: { url: "https://a.test" } },
          { ...tabs[2], metadata: { loaded: false } }
        ]
      }
    })
  })
)

// toMatchObject also compares the length of arrays, so one expected tab proves that the other two
// were filtered out. The unknown key limit is refused in the same way as an empty array of kinds.
it.effect.each([
  { input: { kind: "notes" }, result: { output: { tabs: [{ kind: "notes" }] } } },
  { input: { kind: ["git"] }, result: { output: { view: "layout", tabs: [] } } },
  {
    input: { visibleOnly: true, kind: "browser" },
    result: { output: { tabs: [{ instanceId: "1" }] } }
  },
  { input: { kind: [] }, result: invalidList },
  { input: { limit: 3 }, result: invalidList }
])("lists $input", ({ input, result }) =>
  Effect.map(use("list_tabs", input, listed), (told) => expect(told.result).toMatchObject(result))
)

const opened = { status: "ok", instanceId: "new" }
/**
 * What the page gets for a call without focus: the tool fills in false.
 */
const tab = { codeSessionId: "a", focus: false }
// An empty asked list shows that the page was not reached, either because the module opened the
// panel itself or because the call was refused first. The list of kinds in the last message comes
// from describeKinds.
it.effect.each([
  {
    call: { kind: "notes", input: { noteId: "7" }, focus: true },
    result: { output: { target: "app", instanceId: "new" } },
    asked: [
      {
        channel: "open",
        input: {
          codeSessionId: "a",
          focus: true,
          moduleId: "notes",
          panelId: "notes",
          input: { noteId: "7" }
        }
      }
    ]
  },
  {
    call: { kind: "notes/list" },
    result: { output: { target: "app", instanceId: "new" } },
    asked: [{ channel: "open", input: { ...tab, moduleId: "notes", panelId: "list" } }]
  },
  {
    call: { kind: "notes", input: { id: "7" } },
    result: {
      error: {
        code: "invalid_params",
        message: `The input does not fit the panel "notes". Its keys: noteId`
      }
    },
    asked: []
  },
  {
    call: { kind: "browser", input: "anything" },
    result: { output: { target: "app", instanceId: "own", metadata: { title: "x".repeat(500) } } },
    asked: []
  },
  {
    call: { kind: "browser", input: "blocked" },
    result: { error: { code: "blocked", message: "Not there" } },
    asked: []
  },
  {
    call: { kind: "mail" },
    result: {
      error: {
        code: "invalid_params",
        message: `There is no such kind of tab. Kinds: "notes" (input: noteId), "notes/list", "browser"`
      }
    },
    asked: []
  }
])("opens $call", ({ call, result, asked }) =>
  Effect.map(use("open_tab", call, opened), (told) => expect(told).toEqual({ result, asked }))
)

// The page's status and the agent's error code share a name, although the status passes through a
// tagged failure in between.
it.effect.each(["not_found", "ambiguous", "not_closable", "invalid_target", "unavailable"])(
  "says that a tab is %s",
  (status) =>
    Effect.map(use("close_tab", { instanceId: "1" }, { status }), ({ result }) =>
      expect(result).toMatchObject({ error: { code: status } })
    )
)

// The resolver gets the tool name without its module prefix, hence the target read. A failing
// resolver, the id "no session" and an unknown tool all give an empty object instead of a rejected
// promise.
it.effect.each([
  { name: "browser.read", rootSessionId: "a", permission: { target: "read" } },
  { name: "browser.read", rootSessionId: "broken", permission: {} },
  { name: "browser.read", rootSessionId: "no session", permission: {} },
  { name: "browser.unknown", rootSessionId: "a", permission: {} }
])("$name of $rootSessionId touches $permission", ({ name, rootSessionId, permission }) =>
  Effect.gen(function* () {
    const { agentTools } = yield* OskaModuleHosts
    const asked = agentTools.executor.resolvePermission({ name, caller: { rootSessionId } })
    expect(yield* Effect.promise(() => asked)).toEqual(permission)
  }).pipe(Effect.provide(moduleHostsOf({ hosts })))
)
