/*
 * Turns what the service sends about projects, posts and asks into the shapes the pages draw. The
 * functions are pure: they read nothing and keep nothing, and what they can't know from one record
 * comes in as an argument, such as the handles, the time, the copy or a better way to map a bot.
 * Optional wire fields become null, zero or a default here, so that components needn't tell
 * missing from empty. Posts and their reactions share actorOfAuthor, while asks name their askers
 * in a form of their own and go through askerOf.
 */
import type {
  BotProject,
  ProjectAsk,
  ProjectNotice,
  ProjectPerson,
  RoomAuthor,
  RoomPost as WirePost
} from "#shared/records/bots/BotProject.ts"
import type { ListedKivet } from "#shared/records/bots/BotState.ts"
import {
  avatarLookOf,
  toKivetRowView,
  type KivetLook,
  type OskaRowCopy
} from "../../faces/index.ts"
import { roomFilesOf } from "../files/roomFiles.ts"
import { personOf, type ActorRef, type Person } from "../room/actors.ts"
import type { RoomPost } from "../room/posts.ts"
import { fromWireText, type HandleOf } from "../room/wireText.ts"

/** A bot that somebody has brought along. */
export interface MemberKivet {
  /**
   * The wire's botId. Together with the owner's id it makes up an actor of kind "kivet".
   */
  readonly id: string
  readonly name: string
  readonly avatarSeed: number
  readonly avatarLook: KivetLook | null
}

export interface ProjectMember {
  readonly person: Person
  readonly role: BotProject["members"][number]["role"]
  /** How posts mention them, behind "@". */
  readonly handle: string
  readonly kivets: readonly MemberKivet[]
  /** False until they have chosen which of their bots join. */
  readonly hasPickedKivets: boolean
}

/**
 * Serves as the type and as the check at run time: toProject looks the wire's state up in it, so a
 * state that isn't listed, or a project without a lead, comes out as "idle".
 */
const LEAD_STATES = ["working", "needs", "idle", "asleep"] as const

/** The bot that belongs to the project, and to nobody. */
export interface ProjectLead {
  /**
   * Made from the project's id, as in "lead-p1" for "p1". It isn't an id that the service gave.
   */
  readonly id: string
  /** Null until it has chosen one. */
  readonly name: string | null
  readonly avatarSeed: number
  readonly state: (typeof LEAD_STATES)[number]
  /** What it does, in its own words. */
  readonly status: string | null
}

/** What people and bots work on together. */
export interface Project {
  readonly id: string
  readonly name: string
  readonly emoji: string
  readonly goal: string | null
  /** Names its folder among the documents. */
  readonly shortId: string | null
  readonly members: readonly ProjectMember[]
  readonly lead: ProjectLead
  readonly links: BotProject["links"]
  /**
   * From a list this is the count in the project's own record. getProject puts the count of the
   * read state in its place.
   */
  readonly unreadCount: number
  readonly mentionCount: number
  /** Null where it was not asked for, too. */
  readonly lastReadMessageId: string | null
  /** When that one was written, as ISO text. */
  readonly lastReadAt: string | null
}

/**
 * Maps a project without its read marks, which come from another query and stay null here. A
 * caller who knows more about some bots passes toKivet, which gets the owner's id with each bot;
 * without it a bot looks the way the project's record has it.
 */
export function toProject(
  view: BotProject,
  toKivet: (
    ownerId: string,
    kivet: BotProject["members"][number]["kivets"][number]
  ) => MemberKivet = (_, kivet) => memberKivetOf(kivet)
): Project {
  const { projectId, members, lead } = view
  return {
    id: projectId,
    name: view.name,
    emoji: view.emoji,
    goal: view.goal ?? null,
    shortId: view.shortId ?? null,
    members: members.map(({ id, name, avatarUrl, kivets, ...member }) => ({
      person: personOf(id, name, avatarUrl),
      role: member.role,
      handle: member.handle,
      hasPickedKivets: member.hasPickedKivets,
      kivets: kivets.map((kivet) => toKivet(id, kivet))
    })),
    lead: {
      id: `lead-${projectId}`,
      name: lead?.name ?? null,
      avatarSeed: 0,
      state: LEAD_STATES.find((state) => state === lead?.state) ?? "idle",
      status: lead?.status ?? null
    },
    links: view.links,
    unreadCount: view.unreadCount,
    mentionCount: view.mentionCount,
    lastReadMessageId: null,
    lastReadAt: null
  }
}

/**
 * A bot without a seed gets 0, the same fallback as in listMyKivets, so both draw it from the same
 * number.
 */
export const memberKivetOf = (
  kivet: BotProject["members"][number]["kivets"][number]
): MemberKivet => ({
  id: kivet.botId,
  name: kivet.name,
  avatarSeed: kivet.avatarSeed ?? 0,
  avatarLook: avatarLookOf(kivet)
})

/** One of the user's bots, for a tile. */
export interface KivetTile extends MemberKivet {
  readonly ownerId: string
  readonly activity: TileActivity
}

export interface TileActivity {
  readonly state: "working" | "needs" | "asleep" | "idle"
  /** What there is to say about it. */
  readonly status: string | null
  /**
   * Zero unless the bot needs the user, even if the service counts something as waiting.
   */
  readonly waitingCount: number
}

/**
 * Reduces a row's view to what a tile has room for. With waiting at 3 and needsYou false the count
 * is 0. The three states that speak for themselves carry no status; any other state becomes "idle"
 * and keeps its line, unless that line is just the copy for a quiet bot, which would say nothing
 * new.
 */
export function tileActivityOf(listed: ListedKivet, now: number, copy: OskaRowCopy): TileActivity {
  const { state, line, needsYou } = toKivetRowView(listed, now, copy)
  const waitingCount = needsYou ? listed.waiting : 0
  return state === "working" || state === "needs" || state === "asleep"
    ? { state, status: null, waitingCount }
    : { state: "idle", status: line === copy.quiet ? null : line, waitingCount }
}

export function actorOfAuthor(author: RoomAuthor): ActorRef {
  switch (author.kind) {
    case "external": {
      const { id, name, avatarUrl } = author
      return { kind: "external", source: "slack", id, name, avatarUrl: avatarUrl ?? null }
    }
    case "person":
      return { kind: "person", id: author.id, name: author.name }
    case "bot":
      return { kind: "kivet", ownerId: author.personId, id: author.botId, name: author.name }
    // What is neither external, a person nor a bot is taken for the lead, which needs no id
    // because a project has one.
    default:
      return { kind: "lead" }
  }
}

/** A post as the service gives it, for the page. */
export const toMessage = (view: WirePost, handleOf: HandleOf): RoomPost => ({
  id: view.messageId,
  projectId: view.projectId,
  parentId: view.parentId,
  author: actorOfAuthor(view.author),
  createdAt: view.createdAt,
  title: view.title,
  text: fromWireText(view.text, view.mentions, handleOf),
  forAgents: view.forAgents,
  reactions: view.reactions.map(({ emoji, by }) => ({ emoji, by: by.map(actorOfAuthor) })),
  thread: view.thread && { ...view.thread, by: view.thread.by.map(actorOfAuthor) },
  visibleTo: view.visibleTo,
  apps: view.content.filter((block) => block.type === "app"),
  files: roomFilesOf(view.content),
  delivery: "sent",
  ...(view.origin && { origin: view.origin })
})

/** A question to the members of a project: whoever answers first. */
export interface ProjectInboxItem {
  readonly id: string
  readonly projectId: string
  readonly askedBy: ActorRef
  /** ISO text. */
  readonly createdAt: string
  readonly question: string
  readonly detail: string | null
  /**
   * The label doubles as the id, since the wire's choices come without one and the answer goes
   * back as the label. Two choices with the same label would share an id.
   */
  readonly choices: readonly {
    /** The label, as the service takes it back. */
    readonly id: string
    readonly label: string
    readonly recommended: boolean
  }[]
  readonly allowText: boolean
  /**
   * "answered" means settled, which includes an ask that ended without anybody's answer. The
   * answer's by is null then.
   */
  readonly status: "waiting" | "answered"
  readonly answer: ProjectAnswer | null
}

export interface ProjectAnswer {
  /** Null where nobody has answered, and it is over. */
  readonly by: string | null
  /** ISO text. */
  readonly at: string
  readonly choiceId: string | null
  /**
   * What somebody typed or, where the ask ended unanswered, the reason for that.
   */
  readonly text: string | null
}

export const toInboxItem = (view: ProjectAsk): ProjectInboxItem => ({
  id: view.askId,
  projectId: view.project.projectId,
  askedBy: askerOf(view.askedBy),
  createdAt: view.createdAt,
  question: view.question,
  detail: view.detail ?? null,
  choices: view.choices.map(({ label, recommended = false }) => ({
    id: label,
    label,
    recommended
  })),
  allowText: view.allowText,
  status: view.settled ? "answered" : "waiting",
  answer: view.settled ? answerOf(view.settled) : null
})

/**
 * A person comes without a name here, so whoever shows the asker has to look it up by id.
 */
function askerOf(askedBy: ProjectAsk["askedBy"]): ActorRef {
  if (askedBy.kind === "person") return { kind: "person", id: askedBy.id }
  if (askedBy.kind === "project_bot") return { kind: "lead" }
  // An address is owner and bot with a slash between them: "u1/b2" gives ownerId "u1" and id "b2".
  // The defaults fill in for a part that isn't there.
  const [ownerId = "", id = ""] = askedBy.address.split("/")
  return { kind: "kivet", ownerId, id }
}

/**
 * Any kind of settling but "answered" has no person and no choice, and its reason takes the place
 * of the text.
 */
const answerOf = (settled: NonNullable<ProjectAsk["settled"]>): ProjectAnswer =>
  settled.kind === "answered"
    ? {
        by: settled.by?.id ?? null,
        at: settled.at,
        choiceId: settled.choice ?? null,
        text: settled.text ?? null
      }
    : { by: null, at: settled.at, choiceId: null, text: settled.reason ?? null }

export type { ProjectNotice }

export const toPerson = ({ id, name, avatarUrl }: ProjectPerson): Person =>
  personOf(id, name, avatarUrl)
