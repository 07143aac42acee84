/*
 * Reads and changes the projects that a workspace shares, always from the point of view of one
 * person. All of them are kept as one list under a single key, and a change writes the whole list
 * again. Lookups go through `mine`, which leaves out projects the person isn't a member of and
 * also moves posts that have become due into place. Views for the app are worked out from these
 * records and hide posts meant for somebody else.
 */
import type { BotProject, RoomPost } from "#shared/records/bots/BotProject.ts"
import type { Account } from "../../people/Account.ts"
import type { Person } from "../../people/People.ts"
import { notThere } from "../refuse.ts"
import type { StoredMember, StoredPost, StoredProject } from "./StoredProject.ts"

/** The projects of the open workspace, as one of its people sees them. */
export class ProjectStore {
  readonly account: Account
  readonly now: () => number
  /**
   * Runs only while nothing has been stored yet, and gets the colleagues to build from.
   */
  readonly #first: (people: readonly Person[]) => readonly StoredProject[]

  constructor(
    account: Account,
    now: () => number,
    first: (people: readonly Person[]) => readonly StoredProject[]
  ) {
    this.account = account
    this.now = now
    this.#first = first
  }

  /** Those that the person takes part in. */
  get mine(): readonly StoredProject[] {
    // Reading can write: a project with due posts is stored while this list is built. That works
    // for several at once, as `write` reads the list anew each time.
    return this.#all
      .filter(({ members }) => members.some(({ id }) => id === this.account.person.id))
      .map((project) => this.#withAwaited(project))
  }

  /**
   * A project of others gives the same error as one that doesn't exist, so the answer doesn't tell
   * which it was.
   */
  find(projectId: string): StoredProject {
    const project = this.mine.find((known) => known.projectId === projectId)
    if (!project) throw notThere("There is no such project.")
    return project
  }

  /** By the name of its folder. */
  findByFolder(shortId: string): StoredProject {
    const project = this.mine.find((known) => known.shortId === shortId)
    if (!project) throw notThere("There is no such project.")
    return project
  }

  /**
   * Looks at all projects, not just the person's own. `write` depends on this to replace a known
   * project instead of adding it twice.
   */
  isThere(projectId: string): boolean {
    return this.#all.some((known) => known.projectId === projectId)
  }

  /**
   * A known project keeps its place in the list, a new one goes to the end.
   */
  write(project: StoredProject): void {
    const { projectId } = project
    const all = this.isThere(projectId)
      ? this.#all.map((known) => (known.projectId === projectId ? project : known))
      : [...this.#all, project]
    this.account.shared.write("botProjects", all)
  }

  /**
   * The merge is shallow: a list in the result, such as `members`, replaces the old one whole.
   * Since it starts with `find`, people who aren't members can't change a project this way.
   */
  change(projectId: string, change: (project: StoredProject) => Partial<StoredProject>): void {
    const project = this.find(projectId)
    this.write({ ...project, ...change(project) })
  }

  /** What the project keeps of whoever asks. */
  changeMe(projectId: string, change: Partial<StoredMember>): void {
    this.change(projectId, ({ members }) => ({
      members: members.map((member) =>
        member.id === this.account.person.id ? { ...member, ...change } : member
      )
    }))
  }

  /** The post and its project. */
  findPost(messageId: string): { readonly project: StoredProject; readonly post: StoredPost } {
    // A post that is hidden from the person counts as not found.
    for (const project of this.mine) {
      const post = project.posts.find((known) => known.messageId === messageId)
      if (post && this.#maySee(post)) return { project, post }
    }
    throw notThere("There is no such post.")
  }

  /**
   * With null as the parent this gives the posts that start a thread, otherwise the replies to
   * that post.
   */
  postsOf(project: StoredProject, parentId: string | null): readonly StoredPost[] {
    return project.posts.filter((post) => post.parentId === parentId && this.#maySee(post))
  }

  toView(project: StoredProject): BotProject {
    const me = project.members.find(({ id }) => id === this.account.person.id)!
    const unread = this.unreadOf(project)
    const handles = ["here", handleOf(this.account.person)]
    // The lead counts as working for as long as posts are still awaited. Mentions are counted
    // among the unread posts, so reading clears both numbers.
    return {
      projectId: project.projectId,
      shortId: project.shortId,
      name: project.name,
      emoji: project.emoji,
      goal: project.goal,
      links: project.links,
      members: project.members.map((member) => this.#toMember(member)),
      lead: { state: project.awaited.length > 0 ? "working" : "idle" },
      unreadCount: unread.length,
      mentionCount: me ? unread.filter((post) => isFor(post, handles)).length : 0
    }
  }

  /** What others have said since the person was there. */
  unreadOf(project: StoredProject): readonly StoredPost[] {
    const { id } = this.account.person
    const lastRead = project.members.find((member) => member.id === id)?.lastRead ?? null
    // Without a mark, or with one that matches no post, this is -1 and the slice starts at 0, so
    // all posts are looked at. With five posts and the third one read, it is 2, and the last two
    // remain. The person's own posts are dropped afterwards.
    const place = project.posts.findIndex(({ messageId }) => messageId === lastRead)
    return project.posts
      .slice(place + 1)
      .filter((post) => this.#maySee(post))
      .filter(({ author }) => author.kind !== "person" || author.id !== id)
  }

  toPost(project: StoredProject, post: StoredPost): RoomPost {
    // Counts the replies this person may see, so two people can get different numbers for one
    // post. `by` holds the authors of the last three replies, and the same author can appear
    // twice.
    const replies = this.postsOf(project, post.messageId)
    const last = replies.at(-1)
    return {
      ...post,
      thread: last
        ? {
            replyCount: replies.length,
            lastReplyAt: last.createdAt,
            by: replies.map(({ author }) => author).slice(-3)
          }
        : null
    }
  }

  /** Only people who work here can be added. */
  colleague(id: string): Person | undefined {
    return this.account.colleagues.find((person) => person.id === id)
  }

  get #all(): readonly StoredProject[] {
    const { shared } = this.account
    const known = shared.read<readonly StoredProject[] | null>("botProjects", null)
    // An empty list is truthy, so a workspace without projects isn't filled a second time.
    if (known) return known
    const first = this.#first(this.account.colleagues)
    shared.write("botProjects", first)
    return first
  }

  #maySee({ visibleTo }: StoredPost): boolean {
    return visibleTo === null || visibleTo === this.account.person.id
  }

  #withAwaited(project: StoredProject): StoredProject {
    // Read once, so that both filters below split at the same moment. A post due exactly now has
    // come; none is lost or added twice.
    const now = this.now()
    const come = project.awaited.filter(({ at }) => at <= now)
    // Leaves early, or each look at the projects would write them again.
    if (come.length === 0) return project
    const caughtUp = {
      ...project,
      posts: [...project.posts, ...come.map(({ post }) => post)],
      files: [...project.files, ...come.flatMap(({ file }) => file ?? [])],
      awaited: project.awaited.filter(({ at }) => at > now)
    }
    this.write(caughtUp)
    return caughtUp
  }

  #toMember({ id, role, kivets }: StoredMember): BotProject["members"][number] {
    // Members stay listed after they leave: they get a substitute name, and their id serves as the
    // handle. Null `kivets` means nothing was picked, which differs from an empty pick.
    const person = this.colleague(id)
    return {
      id,
      role,
      name: person?.name ?? "Somebody who has left",
      avatarUrl: null,
      handle: person ? handleOf(person) : id,
      kivets: [...(kivets ?? [])],
      hasPickedKivets: kivets !== null
    }
  }
}

/** How posts call somebody. */
export const handleOf = ({ email }: Pick<Person, "email">): string =>
  email.split("@")[0]!.toLowerCase()

/**
 * The comparison is exact and handles are in lower case, so mentions have to be stored that way to
 * match.
 */
const isFor = ({ mentions }: StoredPost, handles: readonly string[]): boolean =>
  mentions.some((address) => handles.includes(address))
