/*
 * Builds the client through which one viewer reads and changes projects. Reads go to the service
 * and come back mapped for the page; writes go to the service first and then tell the feed what
 * changed, so that listeners read again. Between calls the closure keeps the people met, the
 * viewer's own bots, and the handles and short ids of projects. Mapping a project fills the
 * people, listMyKivets fills the bots, and posts need the handles in both directions: to show
 * mentions and to send them.
 */
import {
  BotProjectSchema,
  ProjectAskSchema,
  ProjectNoticeSchema,
  type BotProject,
  type RoomPost as WirePost
} from "#shared/records/bots/BotProject.ts"
import { readEach } from "#shared/records/bots/readEach.ts"
import { MAX_PROJECT_GOAL_LENGTH, MAX_PROJECT_NAME_LENGTH } from "#shared/service/bots/projects.ts"
import { avatarLookOf, type OskaRowCopy } from "../../faces/index.ts"
import type { DadiVudClient } from "../../procedures/index.ts"
import { createBffDriveClient } from "../documents/createBffDriveClient.ts"
import { isTextPreview } from "../files/previewOf.ts"
import { parseProjectFileUri, roomFileContentOf, type RoomFileContent } from "../files/roomFiles.ts"
import type { ActorRef, Person } from "../room/actors.ts"
import { newMessageId, type RoomPage, type RoomPost, type RoomThread } from "../room/posts.ts"
import { projectNameOf } from "../room/projectNameOf.ts"
import { parseRoomText, roomTextToPlain } from "../room/roomText.ts"
import { addressOf, toWireText, type HandleOf, type WireText } from "../room/wireText.ts"
import { foldName } from "./foldName.ts"
import {
  memberKivetOf,
  tileActivityOf,
  toInboxItem,
  toMessage,
  toPerson,
  toProject,
  type KivetTile,
  type MemberKivet,
  type Project,
  type ProjectInboxItem,
  type ProjectNotice
} from "./Project.ts"
import { pageSchedule, ProjectsFeed, type Schedule } from "./ProjectsFeed.ts"

/** After a post the lead may answer: then the project is read again. */
export const LEAD_TURN_CHECKS_MS = [2000, 5000, 10_000, 20_000] as const
/** A service that takes this long has given up, whether or not it says so. To ask again does no harm. */
const MAX_WAIT_MS = 45_000
/**
 * Called anew for each request, because the timeout starts to count when the signal is made. A
 * shared one would already have run out for later requests.
 */
const inTime = () => ({ signal: AbortSignal.timeout(MAX_WAIT_MS) })
/** Of the people met, for whom nobody has typed anything yet. */
const PEOPLE_OFFERED = 8

/** What stands in texts for those whom the page can't name. */
export interface ProjectsClientCopy {
  readonly rows: OskaRowCopy
  readonly someone: string
  readonly leadName: string
  readonly newProject: string
}

export interface ProjectsClientOptions {
  readonly service: DadiVudClient
  readonly viewer: Person
  /** Asks the organization's directory. */
  readonly searchPeople: (query: string) => Promise<readonly Person[]>
  readonly copy: ProjectsClientCopy
  /**
   * Gives the time for new ids and the polling of the feed. The checks after a post use setTimeout
   * directly and don't go through it.
   */
  readonly schedule?: Schedule
}

export interface NewProject {
  /** Room text: the sentence that says what it is for. */
  readonly text: string
  /** Blank: it is named after the sentence. */
  readonly name?: string | undefined
  readonly memberIds: readonly string[]
  /** Whoever keeps both for another try makes one project. */
  readonly projectId?: string
  /**
   * The id of the first post. It has to be kept along with the project's id, or another try could
   * write that post a second time.
   */
  readonly messageId?: string
  /** The project may be there from an earlier try, with other people. */
  readonly isRetry?: boolean
}

/** What can be asked of projects and done in them, by one person. Tells its listeners what has changed. */
export type ProjectsClient = ReturnType<typeof createBffProjectsClient>

export function createBffProjectsClient({
  service,
  viewer,
  searchPeople,
  copy,
  schedule = pageSchedule
}: ProjectsClientOptions) {
  const { projects, projectInbox } = service
  const drive = createBffDriveClient(service)
  const feed = new ProjectsFeed(schedule)
  /** Those who were met, in that order. */
  const people = new Map<string, Person>()
  // Empty until listMyKivets has run, and then replaced as a whole, so bots that have gone don't
  // linger.
  let myKivets: ReadonlyMap<string, KivetTile> = new Map()
  /** Projects whose bots were read before the viewer's own were known. */
  const seededOwn = new Set<string>()
  // Holds promises rather than values, so that several who ask at once share one read. An entry
  // that was read stays for the life of the client.
  const shortIds = new Map<string, Promise<string>>()
  // Unlike the short ids these change when people join, so they are replaced by each getProject,
  // dropped by addMembers and read again when a handle is unknown.
  const handles = new Map<string, Promise<HandleOf>>()

  // Remembers the person and gives back the one passed in, without the picture that may have been
  // filled in. Setting a key that a Map already has keeps its place, so the order stays that of
  // the first meeting.
  const personMet = (person: Person): Person => {
    // The directory has no pictures.
    const avatarUrl = person.avatarUrl ?? people.get(person.id)?.avatarUrl ?? null
    people.set(person.id, { ...person, avatarUrl })
    return person
  }
  // Always asks the service, and leaves the handles behind for the posts that are mapped next,
  // which saves them a read.
  const readProject = async (projectId: string): Promise<BotProject> => {
    const view = await projects.get.query({ projectId })
    handles.set(projectId, Promise.resolve(handlesIn(view)))
    return view
  }
  // Gives the handles by person id. With isFresh it passes over what is known and puts the new
  // read in its place, so later callers share that one.
  const handlesOf = (projectId: string, isFresh = false): Promise<HandleOf> => {
    const known = isFresh ? undefined : handles.get(projectId)
    if (known) return known
    const reading = projects.get.query({ projectId }).then(handlesIn)
    handles.set(projectId, reading)
    // A failed read must not stay, or every later call would get the same rejection. The
    // comparison keeps an old failure from removing a newer read. The caller still gets the
    // rejection through the promise returned.
    reading.catch(() => handles.get(projectId) === reading && handles.delete(projectId))
    return reading
  }
  const shortIdOf = (projectId: string): Promise<string> => {
    const known = shortIds.get(projectId)
    if (known) return known
    const reading = projects.get.query({ projectId }).then(({ shortId }) => {
      // Thrown inside the promise, so a project without a short id counts as a failed read: it
      // isn't kept, and the next call asks again.
      if (!shortId) throw new Error(`Project ${projectId} has no short id`)
      return shortId
    })
    shortIds.set(projectId, reading)
    reading.catch(() => shortIds.delete(projectId))
    return reading
  }

  // Other people's bots look as the project's record says. The viewer's own take seed and look
  // from their list, while id and name stay those of the record.
  const kivetInProject = (projectId: string) => (ownerId: string, kivet: WireKivet) => {
    if (ownerId !== viewer.id) return memberKivetOf(kivet)
    const own = myKivets.get(kivet.botId)
    // Notes that this project was mapped without the viewer's list. listMyKivets tells of it
    // later, so that it is drawn again with the right looks.
    if (!own) seededOwn.add(projectId)
    return own
      ? ({
          ...memberKivetOf(kivet),
          avatarSeed: own.avatarSeed,
          avatarLook: own.avatarLook
        } satisfies MemberKivet)
      : memberKivetOf(kivet)
  }
  const mapProject = (view: BotProject): Project => {
    const project = toProject(view, kivetInProject(view.projectId))
    // This is how the members of any project that was read become names for mentions and
    // suggestions for searchPeople.
    for (const { person } of project.members) personMet(person)
    return project
  }

  /** Posts call people by their handles. Of somebody who has just come, those have to be read again. */
  const mapPosts = async (
    projectId: string,
    views: readonly WirePost[]
  ): Promise<readonly RoomPost[]> => {
    // Posts without mentions need no handles, so nothing is read for them. That holds for an empty
    // page, too.
    if (views.every(({ mentions }) => mentions.length === 0)) {
      return views.map((view) => toMessage(view, new Map()))
    }
    let handleOf = await handlesOf(projectId)
    const known = new Set(handleOf.values())
    // Only the part before the slash is a person's handle: "anna/b1" and "anna" both give "anna".
    const called = views.flatMap(({ mentions }) => mentions.map((one) => one.split("/")[0]!))
    // "lead" and "here" belong to no member. Without the exception each post that mentions them
    // would cause another read. The fresh read happens at most once for a call, even if a handle
    // stays unknown after it.
    if (called.some((handle) => !known.has(handle) && handle !== "lead" && handle !== "here")) {
      handleOf = await handlesOf(projectId, true)
    }
    return views.map((view) => toMessage(view, handleOf))
  }

  const actorNameOf = (ref: ActorRef): string => {
    switch (ref.kind) {
      case "person":
        return people.get(ref.id)?.name ?? copy.someone
      case "kivet":
        // The names of other people's bots aren't kept here, so those show as their id, and so do
        // the viewer's own before their list is there.
        return (ref.ownerId === viewer.id && myKivets.get(ref.id)?.name) || ref.id
      case "external":
        return ref.name
      default:
        return copy.leadName
    }
  }
  // Prepares room text for sending, and reads only what the text calls for: handles if it mentions
  // somebody, the folder's short id if it names a document. Plain text causes no request.
  const wireOf = async (projectId: string, text: string): Promise<WireText> => {
    const parts = parseRoomText(text)
    const called = parts.flatMap((part) => (part.kind === "mention" ? part.target : []))
    const [known, folder] = await Promise.all([
      called.length > 0 ? handlesOf(projectId) : new Map(),
      parts.some(({ kind }) => kind === "doc") ? shortIdOf(projectId) : ""
    ])
    const isAddressable = (ref: ActorRef): boolean => addressOf(ref, known) !== null
    // One mention that the known handles can't address is enough to read them again, as the person
    // may have joined since. With no mentions this is true at once and the empty map goes on.
    const handleOf = called.every(isAddressable) ? known : await handlesOf(projectId, true)
    return toWireText(text, handleOf, folder, actorNameOf)
  }

  const client = {
    subscribe: feed.subscribe,
    viewer: () => viewer,

    /** Whom somebody may mean by it, those first whom they have met here. */
    async searchPeople(query: string): Promise<readonly Person[]> {
      // Folded in the same way as the names it is compared with. The directory gets the query as
      // it was typed.
      const sought = foldName(query.trim())
      const others = [...people.values()].filter(({ id }) => id !== viewer.id)
      // A blank query is answered from the people met, without asking the directory.
      if (sought === "") return others.slice(0, PEOPLE_OFFERED)
      const met = others.filter(({ name }) => foldName(name).includes(sought))
      const found = (await searchPeople(query)).filter(({ id }) => id !== viewer.id)
      for (const person of found) personMet(person)
      // Someone who is in both comes once, in the place among those met: met A and B, found B and
      // C gives A, B, C.
      return [...met, ...found.filter(({ id }) => !met.some((person) => person.id === id))]
    },

    async listProjects(): Promise<readonly Project[]> {
      const { projects: views } = await projects.list.query()
      return readEach(views, BotProjectSchema, []).read.map(mapProject)
    },
    async getProject(projectId: string): Promise<Project> {
      // Two queries side by side; if either fails, the whole call does. The read state supplies
      // what the project's record lacks and replaces its unread count.
      const [view, { lastRead, lastReadAt = null, unseenMessages }] = await Promise.all([
        readProject(projectId),
        projectInbox.readState.query({ projectId })
      ])
      return {
        ...mapProject(view),
        unreadCount: unseenMessages,
        lastReadMessageId: lastRead,
        lastReadAt
      }
    },
    shortIdOf,

    // Three steps that build on each other: create the project, see to its members, write the
    // first post. If a later one fails the project is there already, which is why a caller can
    // pass the same ids again with isRetry.
    async createProject({ text, name = "", memberIds, isRetry = false, ...ids }: NewProject) {
      const { projectId = newMessageId(schedule.now()) } = ids
      const { messageId = newMessageId(schedule.now()) } = ids
      // The viewer is left out of the people to add, also on a retry.
      const others = memberIds.filter((id) => id !== viewer.id)
      const created = await projects.create.mutate(
        {
          projectId,
          name: (name.trim() || projectNameOf(text) || copy.newProject).slice(
            0,
            MAX_PROJECT_NAME_LENGTH
          ),
          goal: roomTextToPlain(text, actorNameOf).slice(0, MAX_PROJECT_GOAL_LENGTH),
          memberIds: others
        },
        inTime()
      )
      // Told before the members and the post, so lists show the project even if one of those steps
      // fails.
      feed.tell({ type: "projects" })
      // On a retry the members are added in a request of their own, and its answer counts instead
      // of the one from creating.
      const { notAdded } = isRetry
        ? await client.addMembers(created.projectId, others)
        : { notAdded: created.notAdded.map(toPerson) }
      const first = await client.post(created.projectId, { parentId: null, text }, messageId)
      return {
        projectId: created.projectId,
        messageId: first.id,
        notAdded: notAdded.map(personMet)
      }
    },
    async addMembers(projectId: string, personIds: readonly string[]) {
      // Nobody to add: no request and no event.
      if (personIds.length === 0) return { notAdded: [] }
      const { notAdded } = await projects.addMembers.mutate(
        { projectId, memberIds: [...personIds] },
        inTime()
      )
      // Dropped before the event goes out, so that whoever reads because of it doesn't get handles
      // without the newcomers.
      handles.delete(projectId)
      feed.tell({ type: "project", projectId })
      return { notAdded: notAdded.map(toPerson) }
    },

    async listMyKivets(): Promise<readonly KivetTile[]> {
      const { kivets } = await service.kivets.list.query()
      const tiles = kivets.map((listed): KivetTile => ({
        id: listed.botId,
        ownerId: viewer.id,
        name: listed.name,
        avatarSeed: listed.avatarSeed ?? 0,
        avatarLook: avatarLookOf(listed),
        activity: tileActivityOf(listed, schedule.now(), copy.rows)
      }))
      // Has to be in place before the events below, since the projects read because of them take
      // their looks from it.
      myKivets = new Map(tiles.map((tile) => [tile.id, tile]))
      // Copied and emptied before telling, so that what is noted during the events is kept for the
      // next time.
      const seeded = [...seededOwn]
      seededOwn.clear()
      for (const projectId of seeded) feed.tell({ type: "project", projectId })
      return tiles
    },
    async setMyProjectKivets(projectId: string, botIds: readonly string[]): Promise<void> {
      // Read for the names alone: a bot may be in the project and yet not in the viewer's list
      // here.
      const { members } = await projects.get.query({ projectId })
      const present = members.find(({ id }) => id === viewer.id)?.kivets ?? []
      // The viewer's own list goes first, then the name the project has, and the id if neither
      // knows the bot.
      const nameOf = (botId: string): string =>
        myKivets.get(botId)?.name ?? present.find((kivet) => kivet.botId === botId)?.name ?? botId
      await projects.setMyKivets.mutate({
        projectId,
        kivets: Array.from(new Set(botIds), (botId) => ({ botId, name: nameOf(botId) }))
      })
      feed.tell({ type: "project", projectId })
    },
    async linkSlack(projectId: string, channelUrl: string) {
      const { link } = await projects.linkSlack.mutate({ projectId, channelUrl })
      feed.tell({ type: "project", projectId })
      return link
    },

    /** The newest posts at the top of the room, or those before a cursor. */
    async getRoom(projectId: string, before: string | null = null): Promise<RoomPage> {
      const { messages, olderCursor } = await projects.room.query({ projectId, before })
      return { messages: await mapPosts(projectId, messages), olderCursor }
    },
    async getThread(projectId: string, parentId: string): Promise<RoomThread> {
      const { parent, replies } = await projects.thread.query({ parentId })
      // Parent and replies are mapped together, so that they share one look at the handles. The
      // order is kept, which makes the first the parent.
      const [first, ...others] = await mapPosts(projectId, [parent, ...replies])
      return { parent: first!, replies: others }
    },
    async getPost(projectId: string, messageId: string): Promise<RoomPost> {
      const { project, ...view } = await projects.message.query({ messageId })
      // The service finds a message by its id alone. This makes sure that it belongs to the
      // project the page asked about.
      requireOwn(project.projectId, projectId, messageId)
      return (await mapPosts(projectId, [view]))[0]!
    },
    /** With the same id it is written once. */
    async post(
      projectId: string,
      { parentId, text }: Pick<RoomPost, "parentId" | "text">,
      messageId: string = newMessageId(schedule.now())
    ): Promise<RoomPost> {
      const wire = await wireOf(projectId, text)
      // The viewer's own bots that the text mentions, as id and name: a mention of b1, called
      // Scout, gives { b1: "Scout" }. Bots of others are left out.
      const ownBots = Object.fromEntries(
        parseRoomText(text).flatMap((part) =>
          part.kind === "mention" &&
          part.target.kind === "kivet" &&
          part.target.ownerId === viewer.id
            ? [[part.target.id, actorNameOf(part.target)]]
            : []
        )
      )
      const view = await projects.post.mutate(
        { projectId, parentId, ...wire, ownBots, messageId },
        inTime()
      )
      feed.tell({ type: "room", projectId, parentId })
      const tellProject = (): void => feed.tell({ type: "project", projectId })
      // When own bots were mentioned, the project is read again at once as well, ahead of the
      // later checks.
      if (Object.keys(ownBots).length > 0) tellProject()
      // All four are set now and count from here, so the checks come 2, 5, 10 and 20 seconds after
      // the post, not one delay after the other. The call doesn't wait for them.
      for (const delayMs of LEAD_TURN_CHECKS_MS) setTimeout(tellProject, delayMs)
      return (await mapPosts(projectId, [view]))[0]!
    },
    async react(
      { id, projectId, parentId }: Pick<RoomPost, "id" | "projectId" | "parentId">,
      emoji: string,
      isOn: boolean
    ): Promise<RoomPost> {
      const view = await projects.react.mutate({ messageId: id, emoji, isOn })
      // The parent's id tells listeners which thread the post stands in, or with null that it is
      // at the top of the room.
      feed.tell({ type: "room", projectId, parentId })
      return (await mapPosts(projectId, [view]))[0]!
    },
    async markRead(projectId: string, messageId: string): Promise<void> {
      await projectInbox.markRead.mutate({ projectId, messageId })
      // The unread count and the last read message are part of what getProject gives, so the
      // project has to be read again.
      feed.tell({ type: "project", projectId })
    },

    // Gives the file as the post carries it, or with the text from the project's documents where
    // that can be had. A failure to get the message, or a message of another project, still
    // rejects; trouble with the documents doesn't.
    async readRoomFile(
      projectId: string,
      messageId: string,
      uri: string
    ): Promise<RoomFileContent> {
      const { project, content } = await projects.message.query({ messageId })
      requireOwn(project.projectId, projectId, messageId)
      const carried = roomFileContentOf(content, uri)
      const file = parseProjectFileUri(uri)
      // Without a project address, or where the file is no text preview, there is nothing to look
      // up.
      if (!file || !isTextPreview(carried)) return carried
      try {
        const shortId = await shortIdOf(projectId)
        // A post can name the files of another project.
        if (file.folder !== shortId) return carried
        const copy = await drive.readDriveFile(shortId, file.path)
        // Only the content is replaced; all else stays as the post has it. A document that comes
        // without text leaves the carried file as it is.
        return "text" in copy ? { ...carried, content: copy.text } : carried
      } catch {
        return carried
      }
    },

    async listInbox(projectId: string | null): Promise<readonly ProjectInboxItem[]> {
      const { asks } = await projectInbox.list.query({ projectId })
      return readEach(asks, ProjectAskSchema, []).read.map(toInboxItem)
    },
    async answer(
      { id, projectId }: Pick<ProjectInboxItem, "id" | "projectId">,
      { choiceId, text }: { readonly choiceId: string | null; readonly text: string | null }
    ): Promise<ProjectInboxItem> {
      try {
        // The choice's id is its label, so it goes to the service as it is.
        return toInboxItem(await projectInbox.answer.mutate({ askId: id, choice: choiceId, text }))
      } finally {
        // Where it was refused somebody else was faster.
        feed.tell({ type: "inbox", projectId })
      }
    },
    async listNotices(): Promise<readonly ProjectNotice[]> {
      const { notices } = await projectInbox.notices.query()
      return readEach(notices, ProjectNoticeSchema, []).read
    },
    async markNoticeSeen(noticeId: string): Promise<void> {
      await projectInbox.markNoticeSeen.mutate({ noticeId })
      feed.tell({ type: "notices" })
    }
  }
  return client
}

/**
 * Throws rather than giving null, so a wrong pair of ids fails the read instead of showing a post
 * in the wrong room.
 */
function requireOwn(found: string, projectId: string, messageId: string): void {
  if (found !== projectId) throw new Error(`Message ${messageId} is not in project ${projectId}.`)
}

type WireKivet = BotProject["members"][number]["kivets"][number]

/**
 * From person id to handle, the direction in which mentions are written. mapPosts takes the values
 * alone to see which handles are known.
 */
const handlesIn = ({ members }: BotProject): HandleOf =>
  new Map(members.map(({ id, handle }) => [id, handle]))
