/*
 * Works out what the bots of a project say to a new post, and when. Nothing is sent or stored
 * here: the result is a list of posts, each with the time at which it is due and perhaps a file to
 * go with it. The first post of a project brings two answers from the lead, the second with a
 * plan; later on, those who are mentioned answer, with words picked by simple patterns in the
 * text.
 */
import { randomUUID } from "node:crypto"
import type { PostContent, RoomAuthor } from "#shared/records/bots/BotProject.ts"
import { marketPlan } from "../routes/plugins.ts"
import {
  lead,
  type AwaitedPost,
  type StoredFile,
  type StoredPost,
  type StoredProject
} from "./StoredProject.ts"

/** Bots read what was said before they answer. */
const thinksMs = 6000

/**
 * Fills in an empty post, which `change` then overrides, so a caller names just what differs. From
 * the first argument it takes the project and `parentId`, which puts an answer in the same thread
 * as the post it answers.
 */
export const newPost = (
  { projectId, parentId }: Pick<StoredPost, "projectId" | "parentId">,
  author: RoomAuthor,
  at: number,
  change: Partial<StoredPost>
): StoredPost => ({
  messageId: randomUUID(),
  projectId,
  parentId,
  author,
  createdAt: new Date(at).toISOString(),
  title: null,
  text: "",
  mentions: [],
  forAgents: null,
  reactions: [],
  visibleTo: null,
  content: [],
  ...change
})

/** What bots will say about a post. Without a mention only the beginning of a project concerns them. */
export function roomAnswers(
  project: StoredProject,
  post: StoredPost,
  timesLonger: number
): readonly AwaitedPost[] {
  const { text, mentions } = post
  const said = Date.parse(post.createdAt)
  const answer = (
    author: RoomAuthor,
    place: number,
    change: Partial<StoredPost>,
    file?: StoredFile
  ): AwaitedPost => {
    // Counted from the time of the post, not from now. With `timesLonger` 1, place 1 is due 6
    // seconds after the post and place 2 after 12; with `timesLonger` 0 both are due at once.
    const at = said + place * thinksMs * timesLonger
    return { at, post: newPost(post, author, at, change), ...(file && { file }) }
  }
  // Mentions that lead to no bot, such as that of a person, drop out here and get no answer.
  const asked = mentions.flatMap((address) => {
    const author = address === "lead" ? lead : botAt(project, address)
    return author ? [author] : []
  })
  // The project must be passed as it was before this post was added, or the beginning would never
  // be noticed. Mentions in the first post have no effect, since the lead answers it anyway.
  if (project.posts.length === 0) {
    const plan = planOf(project, said)
    return [
      answer(lead, 1, { text: "Understood. I make a plan of it, and ask whom it concerns." }),
      answer(lead, 2, { ...firstPlan, content: [linkTo(project, plan)] }, plan)
    ]
  }
  // Everyone asked has place 1, so their answers are due at the same moment.
  return asked.map((author) => answer(author, 1, wordsFor(text, author)))
}

const firstPlan: Partial<StoredPost> = {
  title: "🧭 The plan",
  text: "The first three steps:\n- 📣 Tell everybody 10:00\n- 📝 Ask for the permit 14:30\n- 🎈 Begin\n\nThe rest stands in `plan.md`."
}

/**
 * The order of the tests matters: the market is shown by whoever is asked, a bot otherwise gives
 * its prices, and just the lead gets as far as telling a question from a statement.
 */
function wordsFor(text: string, author: RoomAuthor): Partial<StoredPost> {
  if (/\bshow us the market\b/i.test(text)) {
    return { text: "Stalls 2 and 7 are taken. The others are free.", content: [marketApp()] }
  }
  if (author.kind === "bot")
    return { text: "I have the prices of the week: cod 14 euros, up by one." }
  return text.includes("?")
    ? { text: "I look it up and say it here by tonight." }
    : { text: "Understood. It stands in the plan." }
}

/** The address of a bot is its owner's handle, "/" and its id. */
function botAt({ members }: StoredProject, address: string): RoomAuthor | null {
  // "nora/market-watcher" gives "market-watcher". An address without a slash gives undefined,
  // which equals no bot id, so the result is null.
  const botId = address.split("/")[1]
  for (const { id: personId, kivets } of members) {
    // Members who have not chosen yet have null here and are passed over.
    const kivet = kivets?.find((known) => known.botId === botId)
    if (kivet) return { kind: "bot", personId, ...kivet }
  }
  return null
}

const planOf = ({ name, goal }: StoredProject, updatedAt: number): StoredFile => {
  const text = `# ${name}\n\n${goal}\n\n1. Tell everybody\n2. Ask for the permit\n3. Begin\n`
  return {
    path: "plan.md",
    kind: "markdown",
    mimeType: "text/markdown",
    text,
    preview: goal,
    updatedAt,
    version: "1"
  }
}

/**
 * The path in the link must be that of the file that travels with the post, so both are taken from
 * the same `StoredFile`.
 */
const linkTo = ({ shortId }: StoredProject, { path, mimeType, text }: StoredFile): PostContent => ({
  type: "resource_link",
  uri: `project-file://${shortId}/${path}`,
  name: path,
  mimeType,
  size: text.length
})

/**
 * Places count from 0 and stalls from 1, so places 1 and 6 are stalls 2 and 7, the same two that
 * `wordsFor` names as taken. Change both together.
 */
function marketApp(): PostContent {
  const stalls = Array.from({ length: 8 }, (_, place) => ({
    number: place + 1,
    isTaken: place === 1 || place === 6,
    isYours: false
  }))
  return {
    type: "app",
    app: { ...marketPlan, callId: randomUUID(), input: { day: "Saturday" }, result: { stalls } }
  }
}
