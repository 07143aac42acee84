import { z } from "zod"
import { knownText } from "../chat/otherText.ts"
import { isoTime, time } from "./times.ts"

/** Who has written or reacted. A user's own bot has `botId`; the project's lead belongs to nobody. */
const RoomAuthorSchema = z.discriminatedUnion("kind", [
  z.object({ kind: z.literal("person"), id: z.string(), name: z.string() }),
  z.object({ kind: z.literal("bot"), personId: z.string(), botId: z.string(), name: z.string() }),
  z.object({ kind: z.literal("project_bot") }),
  z.object({
    kind: z.literal("external"),
    source: knownText<"slack">(),
    id: z.string(),
    name: z.string(),
    avatarUrl: z.string().nullable()
  })
])
export type RoomAuthor = z.infer<typeof RoomAuthorSchema>

export const ProjectPersonSchema = z.object({
  id: z.string(),
  name: z.string(),
  avatarUrl: z.string().nullable()
})
export type ProjectPerson = z.infer<typeof ProjectPersonSchema>

const ProjectMemberSchema = ProjectPersonSchema.extend({
  /** How posts mention them, behind "@". */
  handle: z.string(),
  role: knownText<"owner" | "member">(),
  kivets: z.array(
    z.object({
      botId: z.string(),
      name: z.string(),
      avatarSeed: z.int().optional(),
      avatarLook: z.unknown().optional()
    })
  ),
  /** They have yet to choose which of their bots join. */
  hasPickedKivets: z.boolean()
})

export const BotProjectSchema = z.object({
  projectId: z.string(),
  /** Names its folder among the documents. */
  shortId: z.string().nullish(),
  name: z.string(),
  emoji: z.string(),
  goal: z.string().nullish(),
  members: z.array(ProjectMemberSchema),
  /** The bot that leads it. It has a name once it has chosen one. */
  lead: z
    .object({
      name: z.string().nullish(),
      state: knownText<"working" | "needs" | "idle" | "asleep">(),
      /** What it does, in its own words. */
      status: z.string().nullish()
    })
    .nullish(),
  unreadCount: z.int(),
  mentionCount: z.int(),
  links: z.array(z.object({ id: z.string(), kind: z.string(), name: z.string(), url: z.string() }))
})
export type BotProject = z.infer<typeof BotProjectSchema>

/** What a post carries besides its words. */
const PostContentSchema = z.union([
  z.object({
    type: z.literal("resource_link"),
    uri: z.string(),
    name: z.string(),
    mimeType: z.string().nullish(),
    size: z.number().nullish()
  }),
  z.object({
    type: z.literal("resource"),
    resource: z.object({ uri: z.string(), mimeType: z.string().nullish(), text: z.string() })
  }),
  z.object({ type: z.literal("text"), text: z.string() }),
  z.object({ type: z.literal("app"), app: z.record(z.string(), z.unknown()) })
])
export type PostContent = z.infer<typeof PostContentSchema>

/** One post of a project's room, as it travels: a mention is "@" and an address. */
export const RoomPostSchema = z.object({
  messageId: z.string(),
  projectId: z.string(),
  /** The post that it replies to. */
  parentId: z.string().nullable(),
  author: RoomAuthorSchema,
  createdAt: isoTime,
  title: z.string().nullable(),
  text: z.string(),
  /** The addresses in it that call somebody. Any other "@" is only a character. */
  mentions: z.array(z.string()),
  /** The part that is meant for bots. */
  forAgents: z.string().nullable(),
  reactions: z.array(z.object({ emoji: z.string(), by: z.array(RoomAuthorSchema) })),
  thread: z
    .object({ replyCount: z.int(), lastReplyAt: isoTime, by: z.array(RoomAuthorSchema) })
    .nullable(),
  /** The only person who may see it. The service sends it to nobody else. */
  visibleTo: z.string().nullable(),
  content: z.array(PostContentSchema),
  /** Where it came from, for one from outside. */
  origin: z.object({ name: z.string(), url: z.string().nullable() }).nullish()
})
export type RoomPost = z.infer<typeof RoomPostSchema>

/** A project's bot asks: whoever of its members answers first. */
export const ProjectAskSchema = z.object({
  askId: z.string(),
  project: z.object({ projectId: z.string(), name: z.string(), emoji: z.string() }),
  /** The address of a bot is its owner's id, "/" and its own. */
  askedBy: z.discriminatedUnion("kind", [
    z.object({ kind: z.literal("person"), id: z.string() }),
    z.object({ kind: z.literal("bot"), address: z.string() }),
    z.object({ kind: z.literal("project_bot") })
  ]),
  createdAt: isoTime,
  question: z.string(),
  detail: z.string().nullish(),
  choices: z.array(z.object({ label: z.string(), recommended: z.boolean().optional() })),
  allowText: z.boolean(),
  settled: z
    .object({
      kind: knownText<"answered" | "closed">(),
      at: isoTime,
      by: z.object({ id: z.string(), name: z.string() }).nullish(),
      choice: z.string().nullish(),
      text: z.string().nullish(),
      reason: z.string().nullish()
    })
    .nullish()
})
export type ProjectAsk = z.infer<typeof ProjectAskSchema>

/** Somebody has added the user to a project. */
export const ProjectNoticeSchema = z.object({
  noticeId: z.string(),
  projectId: z.string(),
  projectName: z.string(),
  projectEmoji: z.string(),
  by: z.string(),
  at: isoTime,
  seen: z.boolean()
})
export type ProjectNotice = z.infer<typeof ProjectNoticeSchema>

/** A document of a bot or a project, as lists show it. */
export const BotDocumentSchema = z.object({
  path: z.string(),
  /** Its first words. */
  preview: z.string().nullable(),
  updatedAt: time.nullable(),
  /** Another one with each write, the same in list and body. */
  version: z.string(),
  /** It was put there for the user to read. */
  forYou: z
    .object({
      from: z.enum(["you", "bot"]),
      by: z.string().nullable(),
      note: z.string().nullable(),
      sharedAt: time
    })
    .nullable()
})
export type BotDocument = z.infer<typeof BotDocumentSchema>
