import { z } from "zod"
import { isRecord } from "../../helpers/values/isRecord.ts"
import { knownText, otherText } from "../chat/otherText.ts"
import { readEach } from "./readEach.ts"
import { time } from "./times.ts"

const oneAnswerSchema = z.object({
  /** The label of a choice. */
  choice: z.string().nullable(),
  text: z.string().nullable()
})

/** With neither choice nor text, and without answers, it is none. */
export const InboxAnswerSchema = oneAnswerSchema.extend({
  /** Of a card with several questions: one each, in their order. Then the two above are null. */
  answers: z.array(oneAnswerSchema).optional()
})
export type InboxAnswer = z.infer<typeof InboxAnswerSchema>

const InboxQuestionSchema = z.object({
  /** Its first line is the headline. */
  question: z.string(),
  /** The first one is recommended. */
  choices: z.array(z.object({ label: z.string(), description: z.string().nullish() })),
  allowText: z.boolean()
})
export type InboxQuestion = z.infer<typeof InboxQuestionSchema>

const itemFields = {
  inboxItemId: z.string(),
  status: z.enum(["open", "answered", "dismissed", "closed"]),
  createdAt: time,
  settledAt: time.nullish(),
  /** The user has put it off until then. */
  snoozedUntil: time.nullish(),
  closedReason: z.string().nullish(),
  aboutThreadId: z.string().nullish()
}
const answer = { answer: InboxAnswerSchema.nullish() }

const questionSchema = z.object({
  ...itemFields,
  ...answer,
  kind: z.literal("question"),
  ...InboxQuestionSchema.partial().shape,
  /** Of a card with several: instead of the one above. */
  questions: z.array(InboxQuestionSchema).optional(),
  /** The bot's browser waits for its user. An answer in words ends that. */
  computerAsk: z
    .object({
      reason: knownText<"sign_in" | "captcha" | "verify" | "other">(),
      site: z.string().nullable()
    })
    .nullish()
})

/** What the bot would do on a website. */
const computerSchema = z.object({
  site: z.string(),
  action: z.string(),
  verb: z.string().nullish(),
  target: z.string().nullish(),
  fields: z.array(z.object({ label: z.string(), value: z.string() })).nullish(),
  /** Why nothing allows this once for all. */
  hardStop: z.string().nullish()
})

export const ALLOW_FOR_THREAD = "allow_for_thread"
/** The words of the wire. What people read of them is the page's. */
export const APPROVAL_CHOICES = ["allow", "deny", "always_allow"] as const
export type ApprovalChoice = (typeof APPROVAL_CHOICES)[number] | typeof ALLOW_FOR_THREAD

const approvalSchema = z.object({
  ...itemFields,
  kind: z.literal("approval"),
  /** "code_local": the bot wants to begin a coding session on one of the user's computers. */
  source: knownText<"connector" | "local_tool" | "code_session" | "code_local">(),
  /** A connector, or "browser": then `tool` is the host of a site. */
  server: z.string().nullish(),
  tool: z.string().nullish(),
  /** JSON. */
  arguments: z.string().nullish(),
  /** The bot's own words. */
  reason: z.string().nullish(),
  /** What the user can answer besides "allow" and "deny". */
  choices: z.array(z.string()),
  suggested: z.string().nullish(),
  alwaysAllowScope: z.object({ noun: z.string(), value: z.string() }).nullish(),
  /** The bot asks for a right that it doesn't have. With a level, for that one in the settings. */
  accessRequest: z.object({ level: z.enum(["reads", "asks", "own"]).nullable() }).nullish(),
  computer: computerSchema.nullish(),
  /** The computer's name. The three below tell what would begin there, word by word. */
  machine: z.string().nullish(),
  clientId: z.string().nullish(),
  folder: z.string().nullish(),
  prompt: z.string().nullish(),
  decision: z.enum(["allow", "deny"]).nullish(),
  /** What the user has said to a "deny". */
  denialReason: z.string().nullish(),
  alwaysAllowed: z.boolean().nullish(),
  allowedForThread: z.boolean().nullish()
})

export const HIRE_LEVELS = ["reads", "asks", "own"] as const
/** How much a bot may do with an app: read, ask before it changes anything, or act. */
export type HireLevel = (typeof HIRE_LEVELS)[number]

const hireAppSchema = z.object({
  server: z.string(),
  name: z.string(),
  iconUrl: z.string().nullish(),
  /** Names of tools that it would use without asking. */
  onItsOwn: z.array(z.string()),
  asksFirst: z.array(z.string()),
  why: z.string().nullish()
})
export type HireApp = z.infer<typeof hireAppSchema>

/** `text` of the last one says which changes. */
export const HIRE_CHOICES = { approve: "approve", decline: "decline", changes: "changes" } as const

/** A bot that has been drafted, for its user to take or leave. */
const hireSchema = z.object({
  ...itemFields,
  ...answer,
  kind: z.literal("hire"),
  botName: z.string(),
  role: z.string().nullish(),
  summary: z.string().nullish(),
  /** The job, point by point. */
  fields: z.array(z.object({ label: z.string(), value: z.string() })),
  apps: z.array(hireAppSchema)
})

export const PLUGIN_CHOICES = { save: "save", discard: "discard" } as const

/** A bot has written a plugin that all of its threads would have. */
const pluginSchema = z.object({
  ...itemFields,
  ...answer,
  kind: z.literal("plugin"),
  botName: z.string(),
  plugin: z.object({
    pluginId: z.string(),
    version: z.string(),
    name: z.string(),
    summary: z.string().nullish(),
    /** What it can do, a line each. */
    tools: z.array(z.object({ name: z.string(), changesThings: z.boolean() }))
  })
})

/** A bot needs an app that isn't connected. It is answered by the connection. */
const connectSchema = z.object({
  ...itemFields,
  ...answer,
  kind: z.literal("connect"),
  botName: z.string().nullish(),
  reason: z.string().nullish(),
  app: z.object({
    /** Null for one that is to be found first. */
    server: z.string().nullable(),
    name: z.string(),
    iconUrl: z.string().nullish()
  })
})

/** A bot proposes a project. It is answered by making it. */
const projectSchema = z.object({
  ...itemFields,
  ...answer,
  kind: z.literal("project"),
  botName: z.string().nullish(),
  project: z.object({
    /** Under which it is made, so that two tries make one. */
    projectId: z.string(),
    name: z.string(),
    emoji: z.string().nullish(),
    goal: z.string().nullish(),
    memberIds: z.array(z.string())
  })
})

/** Tells something and asks nothing. */
const noticeSchema = z.object({
  ...itemFields,
  kind: z.literal("notice"),
  text: z.string(),
  /** The document that it is about. */
  document: z.string().nullish()
})

const knownSchemas = [
  questionSchema,
  approvalSchema,
  hireSchema,
  pluginSchema,
  connectSchema,
  projectSchema,
  noticeSchema
] as const

/** A kind of somebody newer: it is listed, and says that this app is too old for it. */
const unknownSchema = z.object({
  ...itemFields,
  kind: otherText(knownSchemas.map(({ shape }) => shape.kind.value))
})

export const inboxItemSchema = z.union([z.discriminatedUnion("kind", knownSchemas), unknownSchema])
export type InboxItem = z.infer<typeof inboxItemSchema>
export type InboxItemKind = InboxItem["kind"]
export type InboxItemOf<Kind extends InboxItemKind> = Extract<InboxItem, { readonly kind: Kind }>

/** What was dropped, as far as it says who it is. */
export interface DroppedInboxItem {
  readonly inboxItemId?: unknown
  readonly kind?: unknown
}

/** All items that can be read. */
export function readInbox(
  items: readonly unknown[],
  onDropped: (items: readonly DroppedInboxItem[]) => void = () => {}
): InboxItem[] {
  const { read, dropped } = readEach(items, inboxItemSchema, ["kind", "source"])
  if (dropped.length > 0) onDropped(dropped.map(nameOf))
  return read
}

const nameOf = (item: unknown): DroppedInboxItem =>
  isRecord(item)
    ? {
        ...("inboxItemId" in item && { inboxItemId: item["inboxItemId"] }),
        ...("kind" in item && { kind: item["kind"] })
      }
    : {}
