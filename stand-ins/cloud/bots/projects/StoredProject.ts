import type {
  BotDocument,
  BotProject,
  ProjectAsk,
  RoomAuthor,
  RoomPost
} from "#shared/records/bots/BotProject.ts"

export interface StoredMember {
  readonly id: string
  readonly role: "owner" | "member"
  /** Null until they have chosen. */
  readonly kivets: readonly { readonly botId: string; readonly name: string }[] | null
  readonly addedAt: string
  readonly addedBy: string
  readonly lastRead: string | null
}

export type StoredPost = Omit<RoomPost, "thread">

export interface StoredFile extends Omit<BotDocument, "forYou"> {
  readonly text: string
  readonly kind: "markdown" | "text" | "html" | "image"
  readonly mimeType: string
}

/** What people of one workspace and their bots work on. */
export interface StoredProject {
  readonly projectId: string
  readonly shortId: string
  readonly name: string
  readonly emoji: string
  readonly goal: string
  readonly members: readonly StoredMember[]
  readonly links: BotProject["links"]
  /** The oldest first. */
  readonly posts: readonly StoredPost[]
  readonly asks: readonly Omit<ProjectAsk, "project">[]
  readonly files: readonly StoredFile[]
  readonly awaited: readonly AwaitedPost[]
}

/** What a bot says once its time has come. */
export interface AwaitedPost {
  readonly at: number
  readonly post: StoredPost
  /** It comes along with the post. */
  readonly file?: StoredFile
}

export const lead: RoomAuthor = { kind: "project_bot" }
