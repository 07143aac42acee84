import { Schema } from "effect"

/** Whose panels the main process asks for. */
const session = { codeSessionId: Schema.String }

/** Names an open tab. The kind is needed only where tabs of two kinds show the same instance. */
const tab = { ...session, instanceId: Schema.String, kind: Schema.optionalKey(Schema.String) }

const target = Schema.Union([
  Schema.Struct({
    kind: Schema.Literal("group"),
    groupId: Schema.String,
    index: Schema.optionalKey(Schema.Int)
  }),
  Schema.Struct({
    kind: Schema.Literal("split"),
    edge: Schema.Literals(["left", "right", "top", "bottom"]),
    targetNodeId: Schema.optionalKey(Schema.String)
  })
])

const done = Schema.Struct({ status: Schema.Literal("ok") })

const failure = Schema.Struct({
  status: Schema.Literals([
    "not_found",
    "ambiguous",
    "not_closable",
    "invalid_target",
    "unavailable"
  ])
})

/** What the main process asks of the page that shows a session, and the answers. */
export const tabRequests = {
  list: {
    request: Schema.Struct(session),
    answer: Schema.Union([
      Schema.Struct({
        status: Schema.Literal("ok"),
        view: Schema.Literals(["layout", "primary-only", "maximized"]),
        tabs: Schema.Array(
          Schema.Struct({
            instanceId: Schema.String,
            kind: Schema.String,
            title: Schema.String,
            groupId: Schema.String,
            /** In its group, from 0. */
            position: Schema.Int,
            visible: Schema.Boolean,
            focused: Schema.Boolean
          })
        )
      }),
      failure
    ])
  },
  open: {
    request: Schema.Struct({
      ...session,
      moduleId: Schema.String,
      panelId: Schema.String,
      focus: Schema.optionalKey(Schema.Boolean),
      input: Schema.optionalKey(Schema.Json),
      placement: Schema.optionalKey(target)
    }),
    answer: Schema.Union([
      Schema.Struct({ status: Schema.Literal("ok"), instanceId: Schema.String }),
      failure
    ])
  },
  close: { request: Schema.Struct(tab), answer: Schema.Union([done, failure]) },
  focus: { request: Schema.Struct(tab), answer: Schema.Union([done, failure]) },
  move: { request: Schema.Struct({ ...tab, target }), answer: Schema.Union([done, failure]) },
  /** Shows or hides all panels. */
  setWorkbench: {
    request: Schema.Struct({ ...session, visible: Schema.Boolean }),
    answer: Schema.Union([done, failure])
  }
} as const

export type TabRequestName = keyof typeof tabRequests
export type TabRequest<Name extends TabRequestName> = (typeof tabRequests)[Name]["request"]["Type"]
export type TabAnswer<Name extends TabRequestName> = (typeof tabRequests)[Name]["answer"]["Type"]
