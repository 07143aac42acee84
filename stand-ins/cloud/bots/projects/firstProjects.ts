/*
 * Builds the projects a workspace starts with: a regatta with posts, an ask, a link and files, and
 * a harbour site with a single post. Times are counted back from the `now` passed in, so the rooms
 * look equally fresh whenever they are built. Two people serve as members and as authors, and each
 * project has its own post maker, which numbers the posts in the order of its calls. Posts are
 * therefore made and listed oldest first, as a stored project wants them.
 */
import type { RoomAuthor } from "#shared/records/bots/BotProject.ts"
import type { Person } from "../../people/People.ts"
import { handleOf } from "./ProjectStore.ts"
import { lead, type StoredFile, type StoredPost, type StoredProject } from "./StoredProject.ts"

const hourMs = 60 * 60 * 1000

/** Two projects with something to read, where at least two people work. */
export function firstProjects(
  [nora, idris]: readonly Person[],
  now: number
): readonly StoredProject[] {
  // With fewer than two people there is nobody to talk to, so there are no projects at all. People
  // after the second are ignored.
  if (!nora || !idris) return []
  const at = (hoursAgo: number): string => new Date(now - hoursAgo * hourMs).toISOString()
  const byNora: RoomAuthor = { kind: "person", id: nora.id, name: nora.name }
  const byIdris: RoomAuthor = { kind: "person", id: idris.id, name: idris.name }
  // The first person owns both projects and brings a bot along. The second has `kivets: null`,
  // which means not chosen yet and differs from an empty list. Both projects share this one array.
  const members = [nora, idris].map(({ id }, place) => ({
    id,
    role: place === 0 ? ("owner" as const) : ("member" as const),
    kivets: place === 0 ? [{ botId: "market-watcher", name: "Market watcher" }] : null,
    addedAt: at(90),
    addedBy: nora.name,
    lastRead: null
  }))
  // Returns a function that makes posts for one project. Whatever stands in `more` comes last and
  // replaces the defaults, as `parentId` does for a reply.
  const inRoom = (projectId: string) => {
    // The counter lives as long as the maker, so a project needs one maker for all its posts; a
    // second would start again at the same number. The last four characters of the project id give
    // way to it in hex: the first post ends in 1000, the second in 1001.
    let count = 0
    return (
      author: RoomAuthor,
      hoursAgo: number,
      text: string,
      more: Partial<StoredPost> = {}
    ) => ({
      messageId: `${projectId.slice(0, -4)}${(0x1000 + count++).toString(16)}`,
      projectId,
      parentId: null,
      author,
      createdAt: at(hoursAgo),
      title: null,
      text,
      mentions: [],
      forAgents: null,
      reactions: [],
      visibleTo: null,
      content: [],
      ...more
    })
  }
  const regatta = "0192f0c4-7a10-7c3e-8a51-3f2b6c9d2e01"
  const say = inRoom(regatta)
  // These two are made ahead of the list, because the reply below needs the `messageId` of
  // `permit`. Made inside the list, in another order, the posts would get other ids.
  const first = say(byNora, 90, "A regatta for the harbour in August, with sixty boats.")
  const permit = say(lead, 80, "The permit needs a plan of the berths. I have begun one.", {
    content: [
      {
        type: "resource_link",
        uri: "project-file://regatta/berths.md",
        name: "berths.md",
        mimeType: "text/markdown",
        size: 64
      }
    ],
    reactions: [{ emoji: "👍", by: [byIdris] }]
  })
  const harbour = "0192f0c4-7a10-7c3e-8a51-3f2b6c9d3e01"
  const tell = inRoom(harbour)
  return [
    {
      projectId: regatta,
      shortId: "regatta",
      name: "Regatta",
      emoji: "⛵",
      goal: "Sixty boats in August",
      members,
      links: [
        {
          id: "C0HARBOUR",
          kind: "slack",
          name: "#harbour",
          url: "https://tidewater.slack.example/archives/C0HARBOUR"
        }
      ],
      posts: [
        first,
        permit,
        say(byIdris, 79, "The school lends its jetty.", { parentId: permit.messageId }),
        say(
          {
            kind: "external",
            source: "slack",
            id: "U0JONA",
            name: "Jóna at the harbour office",
            avatarUrl: null
          },
          30,
          "Who pays for the buoys? <b>Not us</b>.",
          { origin: { name: "#harbour", url: null } }
        ),
        say(byIdris, 3, `@${handleOf(nora)} can you call her?`, { mentions: [handleOf(nora)] })
      ],
      asks: [
        {
          askId: "regatta-buoys",
          askedBy: { kind: "project_bot" },
          createdAt: at(5),
          question: "Shall we buy the buoys, or borrow them?",
          detail: "Twelve of them cost 1,400 euros.",
          choices: [{ label: "Borrow", recommended: true }, { label: "Buy" }],
          allowText: true,
          settled: null
        }
      ],
      files: [
        file(
          "berths.md",
          "markdown",
          "# Berths\n\n- A1 to A20: dinghies\n- B1 to B40: keelboats\n",
          now
        ),
        file("budget.csv", "text", "item,euros\nbuoys,1400\npermit,220\n", now, "text/csv"),
        file(
          "poster.html",
          "html",
          "<!doctype html><title>Regatta</title><h1>Regatta</h1><p>August 14, at noon</p>",
          now
        )
      ],
      awaited: []
    },
    {
      projectId: harbour,
      shortId: "harbour-site",
      name: "New site of the harbour",
      emoji: "⚓",
      goal: "Online before the season",
      members,
      links: [],
      posts: [tell(byNora, 50, "The old site can't be read on a phone.")],
      asks: [],
      files: [],
      awaited: []
    }
  ]
}

/**
 * What a file is served as when its maker names no type of its own. The budget does name one: it
 * is of kind "text" but goes out as text/csv.
 */
const mimeTypes = {
  markdown: "text/markdown",
  text: "text/plain",
  html: "text/html",
  image: "image/png"
}

/**
 * The preview is the first line, cut at 80 characters, so the berths show "# Berths". Splitting a
 * string by a line break gives at least one part, even for an empty text, which is why the `!`
 * holds. Files count as changed 20 hours before `now`.
 */
const file = (
  path: string,
  kind: StoredFile["kind"],
  text: string,
  now: number,
  mimeType = mimeTypes[kind]
): StoredFile => ({
  path,
  kind,
  text,
  mimeType,
  preview: text.split("\n")[0]!.slice(0, 80),
  updatedAt: now - 20 * hourMs,
  version: "1"
})
