import { z } from "zod"
import {
  BotProjectSchema,
  ProjectAskSchema,
  ProjectNoticeSchema,
  ProjectPersonSchema,
  RoomPostSchema
} from "../../records/bots/BotProject.ts"
import { mutation, nothing, query } from "../route.ts"

const ofProject = { projectId: z.string() }
/** People who could not be added. */
const notAdded = z.array(ProjectPersonSchema)

export const MAX_PROJECT_NAME_LENGTH = 80
export const MAX_PROJECT_GOAL_LENGTH = 1000
export const MAX_ROOM_POST_LENGTH = 100_000

/** What people and bots work on together. Ids are the page's own, so that two tries make one thing. */
export const projectRoutes = {
  list: query(nothing, z.object({ projects: z.array(BotProjectSchema) })),
  get: query(z.object(ofProject), BotProjectSchema),
  create: mutation(
    z.object({
      ...ofProject,
      name: z.string().min(1).max(MAX_PROJECT_NAME_LENGTH),
      goal: z.string().max(MAX_PROJECT_GOAL_LENGTH),
      memberIds: z.array(z.string())
    }),
    z.object({ ...ofProject, notAdded })
  ),
  addMembers: mutation(
    z.object({ ...ofProject, memberIds: z.array(z.string()) }),
    z.object({ notAdded })
  ),
  /** Which of the user's bots take part. */
  setMyKivets: mutation(
    z.object({
      ...ofProject,
      kivets: z.array(z.object({ botId: z.string(), name: z.string() }))
    }),
    nothing
  ),
  linkSlack: mutation(
    z.object({ ...ofProject, channelUrl: z.string() }),
    z.object({ link: BotProjectSchema.shape.links.element })
  ),
  /** The newest posts at the top of the room, or those before a cursor; the oldest of them first. */
  room: query(
    z.object({ ...ofProject, before: z.string().nullish() }),
    z.object({ messages: z.array(RoomPostSchema), olderCursor: z.string().nullable() })
  ),
  thread: query(
    z.object({ parentId: z.string() }),
    z.object({ parent: RoomPostSchema, replies: z.array(RoomPostSchema) })
  ),
  message: query(
    z.object({ messageId: z.string() }),
    RoomPostSchema.extend({ project: z.object(ofProject) })
  ),
  post: mutation(
    z.object({
      ...ofProject,
      parentId: z.string().nullable(),
      text: z.string().max(MAX_ROOM_POST_LENGTH),
      mentions: z.array(z.string()),
      /** The user's own bots among them, by id, with their names: they join the project. */
      ownBots: z.record(z.string(), z.string()),
      messageId: z.string()
    }),
    RoomPostSchema
  ),
  /** Never a toggle: after a lost answer it would turn back. */
  react: mutation(
    z.object({ messageId: z.string(), emoji: z.string(), isOn: z.boolean() }),
    RoomPostSchema
  )
}

/** What projects want of the user. */
export const projectInboxRoutes = {
  readState: query(
    z.object(ofProject),
    z.object({
      lastRead: z.string().nullable(),
      /** When it was written, as ISO text. */
      lastReadAt: z.string().nullish(),
      unseenMessages: z.int()
    })
  ),
  /** Of one project, or of all. */
  list: query(
    z.object({ projectId: z.string().nullable() }),
    z.object({ asks: z.array(ProjectAskSchema) })
  ),
  answer: mutation(
    z.object({ askId: z.string(), choice: z.string().nullable(), text: z.string().nullable() }),
    ProjectAskSchema
  ),
  markRead: mutation(z.object({ ...ofProject, messageId: z.string() }), nothing),
  notices: query(nothing, z.object({ notices: z.array(ProjectNoticeSchema) })),
  markNoticeSeen: mutation(z.object({ noticeId: z.string() }), nothing)
}
