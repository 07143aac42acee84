import { roomTextToPlain, type ActorRef, type RoomPost } from "../../../bots/projects/index.ts"

const TITLE_WORDS = 8

/** What a post is called where there is room for a few words. */
export function postTitle(
  { title, text, files }: Pick<RoomPost, "title" | "text" | "files">,
  nameOf: (ref: ActorRef) => string
): string {
  const own = title?.trim()
  if (own) return own
  // One post can hold a whole document.
  const words = roomTextToPlain(text.slice(0, 2000), nameOf, { asNames: true })
    .split(/\s+/)
    .filter(Boolean)
  if (words.length === 0) return files[0]?.name ?? ""
  const first = words.slice(0, TITLE_WORDS).join(" ")
  return words.length > TITLE_WORDS ? `${first.replace(/[.,;:]$/, "")}…` : first
}

const LEADING_EMOJI = /^\p{RGI_Emoji}\s*/v

/** The same for a tab, which has little room. */
export const shortPostTitle = (...post: Parameters<typeof postTitle>): string =>
  postTitle(...post)
    .replace(LEADING_EMOJI, "")
    .replace(/[.:]$/, "")
