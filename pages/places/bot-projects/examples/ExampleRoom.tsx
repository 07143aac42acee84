/*
 * Shows a whole project page on made-up data, with posts by two people, the project's bot and
 * somebody from Slack. ExampleRoom wraps ProjectPageHost in its providers, and ExampleProjects
 * gets a table of answers, keyed by the name of the procedure. The room, the thread's parent and
 * the time of the read mark are all taken from the one list of posts, so they agree with each
 * other. A caller changes the scene by replacing single answers, or by asking for a post or a
 * thread.
 */
import type { RoomAuthor, RoomPost } from "#shared/records/bots/BotProject.ts"
import { SivoInternalToaster } from "../../../base/design-system/index.ts"
import { SivoKeybindingProvider } from "../../../base/keybindings/index.ts"
import type { BotAnswers } from "../../../bots/procedures/examples/ExampleBots.tsx"
import { aProject, aProjectAsk } from "../../../bots/projects/examples/exampleProjects.ts"
import { ExampleProjects } from "../../../bots/projects/examples/ExampleProjects.tsx"
import { PageHeaderPlace, PageHeaderProvider } from "../../../service/routes/index.ts"
import { ChatInputProvider } from "../../../talk/composer/index.ts"
import { ProjectPageHost } from "../page/ProjectPageHost.tsx"

/**
 * This id stands again as a plain string in mentions and visibleTo below, so a new one has to be
 * put there too.
 */
const nora: RoomAuthor = { kind: "person", id: "nora", name: "Nora Lindqvist" }
const idris: RoomAuthor = { kind: "person", id: "idris", name: "Idris Okafor" }
const lead: RoomAuthor = { kind: "project_bot" }

/**
 * The spread comes last, so change wins over each default. Times count back from the moment of the
 * call, which keeps the room recent whenever it is opened. Fractions work: 2.99 hours ago is 36
 * seconds after 3 hours ago.
 */
export const aPost = (
  messageId: string,
  hoursAgo: number,
  change: Partial<RoomPost>
): RoomPost => ({
  messageId,
  projectId: "regatta",
  parentId: null,
  author: nora,
  createdAt: new Date(Date.now() - hoursAgo * 3_600_000).toISOString(),
  title: null,
  text: "",
  mentions: [],
  forAgents: null,
  reactions: [],
  thread: null,
  visibleTo: null,
  content: [],
  ...change
})

/**
 * Oldest first, and the order counts: posts[1] is read below as the parent of the thread and as
 * the last post read. Its summary is written by hand and has to fit the replies in
 * "projects.thread": two of them, by idris and the bot, the later one an hour old.
 */
const posts = [
  aPost("begin", 50, { text: "A regatta for the harbour in August, with sixty boats." }),
  aPost("plan", 26, {
    author: lead,
    title: "🧭 The plan",
    text: "The first steps:\n- 📣 Tell everybody 10:00\n- 📝 Ask for the permit 14:30\n\nThe rest stands in `projects/regatta/plan.md`.",
    reactions: [
      { emoji: "👍", by: [nora, idris] },
      { emoji: "⛵", by: [idris] }
    ],
    thread: {
      replyCount: 2,
      lastReplyAt: new Date(Date.now() - 3_600_000).toISOString(),
      by: [idris, lead]
    },
    content: [
      {
        type: "resource_link",
        uri: "project-file://regatta/plan.md",
        name: "plan.md",
        mimeType: "text/markdown",
        size: 2048
      }
    ]
  }),
  aPost("call", 3, {
    author: idris,
    text: "@nora can you call the harbour office?",
    mentions: ["nora"]
  }),
  aPost("call2", 2.99, { author: idris, text: "They close at noon." }),
  aPost("slack", 2, {
    author: { kind: "external", source: "slack", id: "U1", name: "Jóna Berg", avatarUrl: null },
    text: "Who pays for the buoys? <b>Not us</b>.",
    origin: { name: "#harbour", url: null }
  }),
  aPost("private", 1, {
    author: lead,
    visibleTo: "nora",
    text: "The permit wants your signature. Nobody else can give it."
  })
]

/**
 * The 4 unseen messages are the posts that follow "plan": "call", "call2", "slack" and "private".
 * Whoever adds a post at the end has to raise the number.
 */
const answers: BotAnswers = {
  "projects.list": () => ({ projects: [aProject()] }),
  "projects.get": () => aProject({ lead: { state: "working" } }),
  "projects.room": () => ({ messages: posts, olderCursor: null }),
  "projects.thread": () => ({
    parent: posts[1],
    replies: [
      aPost("r1", 2, { parentId: "plan", author: idris, text: "The school lends its jetty." }),
      aPost("r2", 1, { parentId: "plan", author: lead, text: "Then we save 400 euros." })
    ]
  }),
  "projectInbox.readState": () => ({
    lastRead: "plan",
    lastReadAt: posts[1]!.createdAt,
    unseenMessages: 4
  }),
  "projectInbox.markRead": () => undefined,
  "projectInbox.list": () => ({ asks: [aProjectAsk()] }),
  "projectDrive.list": () => ({
    documents: [
      { path: "plan.md", preview: null, updatedAt: Date.now(), version: "1", forYou: null }
    ]
  }),
  "kivets.list": () => ({ kivets: [] })
}

interface ExampleRoomProps {
  /**
   * Laid over the answers by key, so an entry replaces the whole answer of its procedure and
   * leaves the others as they are.
   */
  readonly change?: BotAnswers
  readonly threadId?: string
  readonly postId?: string
}

const noChange: BotAnswers = {}
/**
 * Only undefined means that nothing is asked for. "plan" becomes { value: "plan", request: 1 },
 * and the number stays 1 however often the example renders.
 */
const askedOf = (value: string | undefined) => (value === undefined ? null : { value, request: 1 })

/** The page of a project, as its people see it. */
export const ExampleRoom = ({ change = noChange, threadId, postId }: ExampleRoomProps) => (
  <SivoKeybindingProvider>
    <PageHeaderProvider>
      <ExampleProjects answers={{ ...answers, ...change }}>
        <div className="flex h-dvh flex-col bg-default">
          <div className="bg-desk ps-4">
            <PageHeaderPlace />
          </div>
          <div className="min-h-0 flex-1">
            <ChatInputProvider>
              <ProjectPageHost
                projectId="regatta"
                askedPost={askedOf(postId)}
                askedThread={askedOf(threadId)}
              />
            </ChatInputProvider>
          </div>
        </div>
      </ExampleProjects>
      <SivoInternalToaster />
    </PageHeaderProvider>
  </SivoKeybindingProvider>
)
