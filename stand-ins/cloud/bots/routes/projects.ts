/*
 * Serves projects that several people share with their bots: the room and its threads, questions
 * to be answered, notices of having been added, and files. The three groups of handlers work on
 * the same ProjectStore. They look a project up, build new lists beside the stored ones and hand
 * these to the store to write. Which notices somebody has seen is kept with the account, not in
 * the project.
 */
import type { ProjectAsk, ProjectPerson, RoomAuthor } from "#shared/records/bots/BotProject.ts"
import type { BotContract } from "#shared/service/bots/botContract.ts"
import type { GroupHandlers } from "../../base/serveContract.ts"
import type { ProjectStore } from "../projects/ProjectStore.ts"
import { newPost, roomAnswers } from "../projects/roomAnswers.ts"
import type { StoredMember, StoredPost, StoredProject } from "../projects/StoredProject.ts"
import { alreadySettled, notThere } from "../refuse.ts"
import { toSlug } from "../toSlug.ts"

const pageLength = 30

/**
 * The function timesLonger is asked at each post, so the pace given to the answers can change
 * while these handlers are in use.
 */
export function projects(
  store: ProjectStore,
  timesLonger: () => number
): GroupHandlers<BotContract["projects"]> {
  const { account, now } = store
  const me = (): RoomAuthor => {
    const { id, name } = account.person
    return { kind: "person", id, name }
  }
  // Somebody who is added starts with null for kivets, where the owner gets an empty list in
  // create. The function withKivets takes null as an empty list.
  const toMember = (id: string): StoredMember => ({
    id,
    role: "member",
    kivets: null,
    addedAt: new Date(now()).toISOString(),
    addedBy: account.person.name,
    lastRead: null
  })
  /** Whom nobody knows here can't be added, and is named. */
  const split = (ids: readonly string[]) => ({
    known: ids.filter((id) => store.colleague(id)),
    notAdded: ids
      .filter((id) => !store.colleague(id))
      .map((id): ProjectPerson => ({ id, name: id, avatarUrl: null }))
  })
  return {
    list: () => ({ projects: store.mine.map((project) => store.toView(project)) }),
    get: ({ projectId }) => store.toView(store.find(projectId)),
    create({ projectId, name, goal, memberIds }) {
      const { known, notAdded } = split(memberIds)
      // The caller chooses the id, so the same request may come twice. The second one leaves the
      // project as it is and still tells who could not be added.
      if (!store.isThere(projectId)) {
        const owner: StoredMember = { ...toMember(account.person.id), role: "owner", kivets: [] }
        // The owner is put in separately. Without this filter, somebody who names themselves would
        // be a member twice.
        const others = known.filter((id) => id !== owner.id)
        // The short id ends with the last four characters of the project's id, which helps to tell
        // projects of the same name apart. A name that leaves no slug, with an id ending in
        // "9f3a", gives "project-9f3a".
        store.write({
          projectId,
          shortId: `${toSlug(name, 30) || "project"}-${projectId.slice(-4)}`,
          name,
          goal,
          emoji: "📁",
          members: [owner, ...others.map(toMember)],
          links: [],
          posts: [],
          asks: [],
          files: [],
          awaited: []
        })
      }
      return { projectId, notAdded }
    },
    addMembers({ projectId, memberIds }) {
      const { known, notAdded } = split(memberIds)
      // Those who are members already are passed over, so they keep their role, their kivets and
      // what they have read.
      store.change(projectId, ({ members }) => ({
        members: [
          ...members,
          ...known.filter((id) => !members.some((member) => member.id === id)).map(toMember)
        ]
      }))
      return { notAdded }
    },
    setMyKivets({ projectId, kivets }) {
      store.changeMe(projectId, { kivets })
    },
    linkSlack({ projectId, channelUrl }) {
      // The last part of the path that isn't empty names the channel: both "/archives/C042" and
      // "/archives/C042/" give "C042". An address that can't be parsed gives null instead of
      // throwing, and so ends in the same error as one without a path.
      const id = URL.parse(channelUrl)?.pathname.split("/").findLast(Boolean)
      if (!id) throw notThere("This address leads to no channel.")
      const link = { id, kind: "slack", name: `#${id.toLowerCase()}`, url: channelUrl }
      // A link to the same channel is replaced, not doubled, and moves to the end of the list.
      store.change(projectId, ({ links }) => ({
        links: [...links.filter((known) => known.id !== id), link]
      }))
      return { link }
    },
    room({ projectId, before }) {
      const project = store.find(projectId)
      // Null asks for the posts of the room itself, a parent's id for the replies in its thread.
      const posts = store.postsOf(project, null)
      // The cursor is the oldest post of the page before, and is itself not part of the next page.
      // Of 100 posts, the first page holds places 70 to 99 and gives the post at 70 as cursor.
      // With that, end is 70 and the page holds 40 to 69. Once end is 30 or less, nothing older is
      // left and the cursor is null.
      const end =
        before == null ? posts.length : posts.findIndex((post) => post.messageId === before)
      if (end === -1) throw notThere("There is no such post.")
      // A negative start would count from the end of the list: with 100 posts and end at 10,
      // slice(-20, 10) would be empty instead of giving the first ten.
      const page = posts.slice(Math.max(0, end - pageLength), end)
      return {
        messages: page.map((post) => store.toPost(project, post)),
        olderCursor: end > pageLength ? page[0]!.messageId : null
      }
    },
    thread({ parentId }) {
      const { project, post } = store.findPost(parentId)
      return {
        parent: store.toPost(project, post),
        replies: store.postsOf(project, parentId).map((reply) => store.toPost(project, reply))
      }
    },
    message({ messageId }) {
      const { project, post } = store.findPost(messageId)
      return { ...store.toPost(project, post), project: { projectId: project.projectId } }
    },
    post({ projectId, parentId, text, mentions, ownBots, messageId }) {
      // A post that is sent again under its id is given back as stored. It calls forth no second
      // round of answers.
      const known = store.find(projectId).posts.find((post) => post.messageId === messageId)
      if (known) return store.toPost(store.find(projectId), known)
      const joining = Object.entries(ownBots).map(([botId, name]) => ({ botId, name }))
      // The bots that come along join first, so that roomAnswers finds them among the members when
      // it works out who answers.
      store.change(projectId, ({ members }) => ({
        members: members.map((member) => withKivets(member, account.person.id, joining))
      }))
      const place = { projectId, parentId }
      const post = newPost(place, me(), now(), { messageId, text, mentions })
      // The post and the answers it awaits are written in one change. The project given to
      // roomAnswers doesn't hold the new post yet, which is why the post is passed beside it.
      store.change(projectId, (project) => ({
        posts: [...project.posts, post],
        awaited: [...project.awaited, ...roomAnswers(project, post, timesLonger())]
      }))
      return store.toPost(store.find(projectId), post)
    },
    react({ messageId, emoji, isOn }) {
      const { project, post } = store.findPost(messageId)
      const author = me()
      const changed = { ...post, reactions: withReaction(post.reactions, emoji, author, isOn) }
      store.change(project.projectId, ({ posts }) => ({
        posts: posts.map((known) => (known.messageId === messageId ? changed : known))
      }))
      // This project was read before the change and still holds the old post, so the changed one
      // is handed over directly.
      return store.toPost(project, changed)
    }
  }
}

/**
 * Asks are listed across projects, so each one takes along what is needed to show where it
 * belongs.
 */
const toAsk = (
  { projectId, name, emoji }: StoredProject,
  ask: StoredProject["asks"][number]
): ProjectAsk => ({ ...ask, project: { projectId, name, emoji } })

export function projectInbox(store: ProjectStore): GroupHandlers<BotContract["projectInbox"]> {
  const { account, now } = store
  return {
    readState({ projectId }) {
      const project = store.find(projectId)
      const me = project.members.find(({ id }) => id === account.person.id)
      // Somebody who isn't a member, has read nothing yet, or whose last post can't be found gets
      // null for both the post and its time.
      const lastRead = project.posts.find(({ messageId }) => messageId === me?.lastRead)
      return {
        lastRead: lastRead?.messageId ?? null,
        lastReadAt: lastRead?.createdAt ?? null,
        unseenMessages: store.unreadOf(project).length
      }
    },
    // Null as projectId stands for all projects of this person.
    list: ({ projectId }) => ({
      asks: store.mine
        .filter((project) => projectId === null || project.projectId === projectId)
        .flatMap((project) => project.asks.map((ask) => toAsk(project, ask)))
    }),
    answer({ askId, choice, text }) {
      const project = store.mine.find(({ asks }) => asks.some((ask) => ask.askId === askId))
      const ask = project?.asks.find((known) => known.askId === askId)
      if (!project || !ask) throw notThere("There is no such question.")
      // The first answer stays. If the same person gives the same choice and text again, they get
      // the stored answer with its first time, so a repeated request does no harm. Another choice,
      // another text or another person is turned away.
      if (ask.settled) {
        const { by, choice: chosen, text: said } = ask.settled
        const isSame = by?.id === account.person.id && chosen === choice && said === text
        if (isSame) return toAsk(project, ask)
        throw alreadySettled()
      }
      const { id, name } = account.person
      const at = new Date(now()).toISOString()
      const settled = {
        ...ask,
        settled: { kind: "answered" as const, at, by: { id, name }, choice, text }
      }
      store.change(project.projectId, ({ asks }) => ({
        asks: asks.map((known) => (known.askId === askId ? settled : known))
      }))
      return toAsk(project, settled)
    },
    markRead({ projectId, messageId }) {
      const { posts, members } = store.find(projectId)
      // Gives -1 for null and for a post that isn't in the project.
      const placeOf = (id: string | null): number =>
        posts.findIndex((post) => post.messageId === id)
      const before = members.find(({ id }) => id === account.person.id)?.lastRead ?? null
      // The mark moves only forward: from place 5, a post at 3 changes nothing and one at 8 does.
      // With nothing read yet the old place is -1, so even the first post, at 0, counts as later.
      // An unknown post is at -1 itself and never moves the mark.
      if (placeOf(messageId) > placeOf(before)) store.changeMe(projectId, { lastRead: messageId })
    },
    // Notices are not stored but derived from the person's own membership, which is why the
    // project's id serves as the notice's id. An owner has created the project and gets none.
    notices: () => ({
      notices: store.mine.flatMap(({ projectId, name, emoji, members }) =>
        members
          .filter(({ id, role }) => id === account.person.id && role !== "owner")
          .map(({ addedAt, addedBy }) => ({
            noticeId: projectId,
            projectId,
            projectName: name,
            projectEmoji: emoji,
            by: addedBy,
            at: addedAt,
            seen: seenNotices(store).includes(projectId)
          }))
      )
    }),
    markNoticeSeen({ noticeId }) {
      const seen = seenNotices(store)
      // Writes the whole list again, with the new id at its end. An id that is in it already
      // causes no write.
      if (!seen.includes(noticeId)) account.here.write("seenProjectNotices", [...seen, noticeId])
    }
  }
}

export function projectDrive(store: ProjectStore): GroupHandlers<BotContract["projectDrive"]> {
  // The id is looked up with findByFolder here, not with find as in the other groups. An unknown
  // path gives undefined, which both ways of reading answer with "missing".
  const find = (projectId: string, path: string) =>
    store.findByFolder(projectId).files.find((file) => file.path === path)
  return {
    list: ({ projectId }) => ({
      documents: store
        .findByFolder(projectId)
        .files.map(({ path, preview, updatedAt, version }) => ({
          path,
          preview,
          updatedAt,
          version,
          forYou: null
        }))
    }),
    read({ projectId, path }) {
      const file = find(projectId, path)
      if (!file) return { kind: "missing" }
      const { kind, text, mimeType, version, updatedAt } = file
      // The text of an image is its base64 data. It isn't sent from here; readImage gives it.
      if (kind === "image") return { kind: "binary", mimeType, size: text.length }
      return { kind, text, version, updatedAt }
    },
    readImage({ projectId, path }) {
      const file = find(projectId, path)
      if (!file) return { kind: "missing" }
      if (file.kind !== "image") return { kind: "other" }
      return { kind: "image", mimeType: file.mimeType, base64: file.text }
    }
  }
}

/**
 * Reads the key that markNoticeSeen writes, so both have to name it alike.
 */
const seenNotices = ({ account }: ProjectStore): readonly string[] =>
  account.here.read<readonly string[]>("seenProjectNotices", [])

/**
 * Adds bots to one member and gives everybody else back untouched. A bot that is there already
 * keeps its place and its stored name: with a present and a and b joining, the result is a, b.
 */
const withKivets = (
  member: StoredMember,
  ownerId: string,
  joining: readonly { readonly botId: string; readonly name: string }[]
): StoredMember => {
  if (member.id !== ownerId || joining.length === 0) return member
  const present = member.kivets ?? []
  const others = joining.filter(({ botId }) => !present.some((known) => known.botId === botId))
  return { ...member, kivets: [...present, ...others] }
}

/**
 * Sets or takes back one person's reaction. The author is first taken out and, if it is on, put
 * back at the end, so the same reaction given twice counts once.
 */
function withReaction(
  reactions: StoredPost["reactions"],
  emoji: string,
  author: RoomAuthor,
  isOn: boolean
): StoredPost["reactions"] {
  // Compared as JSON, so two authors are the same only if their fields also stand in the same
  // order. A person who has changed their name counts as somebody else.
  const isAuthor = (by: RoomAuthor): boolean => JSON.stringify(by) === JSON.stringify(author)
  const known = reactions.find((reaction) => reaction.emoji === emoji)
  const others = known?.by.filter((by) => !isAuthor(by)) ?? []
  const by = isOn ? [...others, author] : others
  const changed = known
    ? reactions.map((reaction) => (reaction === known ? { emoji, by } : reaction))
    : [...reactions, { emoji, by }]
  // Drops an emoji when its last author has taken it back, and also the empty entry that arises
  // when somebody takes back what nobody has given.
  return changed.filter((reaction) => reaction.by.length > 0)
}
