/*
 * Puts together what answers one person: the stores and runners that belong to them, and HTTP
 * handlers over these. openPersonalAnswers opens the person's parts once and the handlers share
 * them, so procedures, chat, speech and canvas files work on the same chats and canvases. What
 * people have in common comes in through ServiceParts. The main router is built right away, while
 * code and bots get one per organization or workspace, made when a request first needs it.
 */
import type { AnyRouter, TRPCError } from "@trpc/server"
import { createHTTPHandler } from "@trpc/server/adapters/standalone"
import type { IncomingMessage, ServerResponse } from "node:http"
import { MAX_UPLOAD_ATTACHMENT_SIZE_BYTES } from "#shared/records/chat-files/index.ts"
import { BOT_TRPC_PATH } from "#shared/service/bots/botPaths.ts"
import { CODE_TRPC_PATH } from "#shared/service/code/codePaths.ts"
import { serviceRouter } from "#shared/service/serviceRouter.ts"
import { agent } from "./areas/agent.ts"
import { apiKey } from "./areas/apiKey.ts"
import { apps } from "./areas/apps.ts"
import { canva } from "./areas/canva.ts"
import { chat } from "./areas/chat.ts"
import { chatDebug } from "./areas/chatDebug.ts"
import { chatShare } from "./areas/chatShare.ts"
import { chatWork } from "./areas/chatWork.ts"
import { client } from "./areas/client.ts"
import { customEmoji } from "./areas/customEmoji.ts"
import { desktop } from "./areas/desktop.ts"
import { event } from "./areas/event.ts"
import { featureMetadata } from "./areas/featureMetadata.ts"
import { integrations } from "./areas/integrations.ts"
import { knowledgeBase } from "./areas/knowledgeBase.ts"
import { library } from "./areas/library.ts"
import { meetingNotes } from "./areas/meetingNotes.ts"
import { memories } from "./areas/memories.ts"
import { message } from "./areas/message.ts"
import { news } from "./areas/news.ts"
import { notifications } from "./areas/notifications.ts"
import { organization } from "./areas/organization.ts"
import { personalization } from "./areas/personalization.ts"
import { plugins } from "./areas/plugins.ts"
import { principals } from "./areas/principals.ts"
import { project } from "./areas/project.ts"
import { scheduledTask } from "./areas/scheduledTask.ts"
import { session } from "./areas/session.ts"
import { settings } from "./areas/settings.ts"
import { skills } from "./areas/skills.ts"
import { user } from "./areas/user.ts"
import { userMetadata } from "./areas/userMetadata.ts"
import { voice } from "./areas/voice.ts"
import { workspace } from "./areas/workspace.ts"
import type { Clock } from "./base/Clock.ts"
import type { CloudData } from "./base/CloudData.ts"
import type { StoppableClock } from "./base/StoppableClock.ts"
import { makeBotRouter } from "./bots/makeBotRouter.ts"
import { answerCanvasFile } from "./canvases/answerCanvasFile.ts"
import { CanvasShares } from "./canvases/CanvasShares.ts"
import { CanvasStore } from "./canvases/CanvasStore.ts"
import { exportCanvas } from "./canvases/exportCanvas.ts"
import { Chats } from "./chats/Chats.ts"
import { makeCodeRouter } from "./coding/Coding.ts"
import { withGitConnectors } from "./coding/git-providers/gitConnectors.ts"
import type { GitProviderPage } from "./coding/git-providers/GitProviderPage.ts"
import { connectors } from "./connectors/connectors.ts"
import { ConnectorTools } from "./connectors/ConnectorTools.ts"
import type { SignInPage } from "./connectors/SignInPage.ts"
import type { Downloads } from "./dashboard/Downloads.ts"
import type { StoredFiles } from "./files/StoredFiles.ts"
import type { IdentityService } from "./identity/IdentityService.ts"
import { Crawlers } from "./libraries/crawler/Crawlers.ts"
import { LibraryDocuments } from "./libraries/LibraryDocuments.ts"
import { LibraryStore } from "./libraries/LibraryStore.ts"
import type { calendarOfDay } from "./meetings/calendar.ts"
import { Meetings } from "./meetings/Meetings.ts"
import { Account } from "./people/Account.ts"
import type { People } from "./people/People.ts"
import { permission } from "./people/permission.ts"
import { answerChatRequest } from "./replies/answerChatRequest.ts"
import { ComputerAnswers } from "./replies/ComputerAnswers.ts"
import { ConnectorAnswers } from "./replies/ConnectorAnswers.ts"
import { firstMessagesOf } from "./replies/firstMessages.ts"
import { Replies } from "./replies/Replies.ts"
import { answerSpeech } from "./speech/answerSpeech.ts"
import { TaskRuns } from "./tasks/TaskRuns.ts"
import { TaskStore } from "./tasks/TaskStore.ts"
import type { VoiceRoomDoor } from "./voice/VoiceRoomDoor.ts"
import { answerRunEvents } from "./workflows/answerRunEvents.ts"
import { WorkflowRuns } from "./workflows/WorkflowRuns.ts"
import type { BridgeDoor } from "./workspace/BridgeDoor.ts"

/**
 * The slash at the end belongs to it: tRPC cuts off as many characters as the base path has, so
 * that "/api/trpc/a.b" leaves "a.b".
 */
export const PROCEDURES_PATH = "/api/trpc/"

type Answer = (request: IncomingMessage, response: ServerResponse) => void

/** What answers one person. */
export interface PersonalAnswers {
  readonly procedure: Answer
  /**
   * Looks up the organization at each request, and so follows the person from one to another.
   */
  readonly code: Answer
  readonly bots: Answer
  readonly chat: Answer
  readonly runEvents: Answer
  readonly speech: Answer
  readonly canvasFile: Answer
  /**
   * Already follows its tasks when it is handed out, so whoever holds it needn't start it.
   */
  readonly taskRuns: TaskRuns
}

/** What all people's answers have in common. */
export interface ServiceParts {
  readonly data: CloudData
  readonly people: People
  readonly files: StoredFiles
  /**
   * Its now is handed on as a bare function, so it has to work without the clock in front of it.
   */
  readonly clock: StoppableClock
  /**
   * Is told to forget a person when their account is removed.
   */
  readonly identity: IdentityService
  readonly bridges: BridgeDoor
  readonly voiceRooms: VoiceRoomDoor
  readonly connectorSignIns: SignInPage
  readonly gitProviderPage: GitProviderPage
  readonly downloads: Downloads
  /** How many times longer than usual answers take. */
  readonly timesLonger: () => number
  readonly calendarOfDay: typeof calendarOfDay
  readonly onEvent: (event: string) => void
}

export function openPersonalAnswers(personId: string, parts: ServiceParts): PersonalAnswers {
  const { files, clock, timesLonger } = parts
  // Opened once for all handlers below. A second call would make other stores and replies, which
  // these handlers wouldn't share.
  const own = openOwnParts(personId, parts)
  const { account, chats, canvases, canvasShares, replies, runs, taskRuns } = own
  // Starts before the handlers exist, so no request comes in ahead of it.
  taskRuns.follow()
  const connectorAnswers = new ConnectorAnswers(chats, replies, new ConnectorTools(account))
  const computerAnswers = new ComputerAnswers({
    chats,
    replies,
    clock,
    lineOf: (requestId) => parts.bridges.lineOf(personId, requestId)
  })
  // The body limit leaves one percent of room above the largest attachment: for 100 MB it would be
  // 101 MB. The paths of code and bots get the slash at their end here, which tRPC needs as it
  // does in PROCEDURES_PATH.
  return {
    procedure: createHTTPHandler({
      basePath: PROCEDURES_PATH,
      // Of what is larger, no more is read.
      maxBodySize: 1.01 * MAX_UPLOAD_ATTACHMENT_SIZE_BYTES,
      router: makeServiceRouter(personId, own, parts),
      onError: reportFailure
    }),
    code: inPlace(
      account,
      `${CODE_TRPC_PATH}/`,
      ({ organization }) => organization.id,
      (place) => makeCodeRouter(place, files, clock, timesLonger, parts.gitProviderPage)
    ),
    bots: inPlace(
      account,
      `${BOT_TRPC_PATH}/`,
      ({ workspace }) => workspace.id,
      (place) => makeBotRouter(place, files, clock, timesLonger)
    ),
    // Returns at once while the reply goes on. The void drops the promise, since an Answer gives
    // nothing back.
    chat: (request, response) =>
      void answerChatRequest(request, response, replies, connectorAnswers, computerAnswers),
    runEvents: (request, response) => void answerRunEvents(request, response, runs),
    speech: (request, response) => void answerSpeech(request, response, chats),
    canvasFile: (request, response) => answerCanvasFile(request, response, canvases, canvasShares),
    taskRuns
  }
}

/** What one person has at the service. */
function openOwnParts(personId: string, parts: ServiceParts) {
  const { data, people, files, clock, timesLonger } = parts
  const account = new Account(personId, people, data)
  const { now } = clock
  // From here on the parts build on one another: canvases need the chats, shares need the
  // canvases, documents need the libraries and crawlers need both, so their order has to stay.
  const chats = new Chats(account, now, firstMessagesOf)
  const canvases = new CanvasStore(chats, now, files, personId)
  const canvasShares = new CanvasShares(account, canvases, now)
  const libraries = new LibraryStore(account, now)
  const documents = new LibraryDocuments(libraries, files, now, timesLonger)
  const crawlers = new Crawlers(libraries, documents, now, timesLonger)
  const tasks = new TaskStore(account, now)
  // Replies can be opened for another account, chats and clock than those above, which the
  // parameters hide; TaskRuns is given the function for this. Documents, the task store and
  // timesLonger stay the same whatever is passed. The meetings belong to the account passed in,
  // but go by the outer now.
  const openReplies = (account: Account, chats: Chats, clock: Clock) =>
    new Replies({
      account,
      chats,
      clock,
      timesLonger,
      documents,
      planTask: (task) => tasks.plan(task),
      meetings: new Meetings(account, now)
    })
  const replies = openReplies(account, chats, clock)
  // The last argument is true while answers take no time at all. As a function it is worked out at
  // each call, so a change of pace is noticed without opening the runs again.
  const runs = new WorkflowRuns(chats, account.own, clock, () => timesLonger() === 0)
  const taskRuns = new TaskRuns({
    account,
    store: tasks,
    clock,
    stops: chats.stops,
    openReplies,
    timesLonger
  })
  return {
    account,
    chats,
    canvases,
    canvasShares,
    libraries,
    documents,
    crawlers,
    tasks,
    replies,
    runs,
    taskRuns
  }
}

/**
 * Areas are mostly made around the person's parts, and serviceRouter turns them into one router.
 * Apps and client are passed as they are, because they take nothing of the person.
 */
function makeServiceRouter(
  personId: string,
  own: ReturnType<typeof openOwnParts>,
  parts: ServiceParts
) {
  const { account, chats, canvases, canvasShares, replies, tasks, taskRuns } = own
  const { data, files } = parts
  const { now } = parts.clock
  return serviceRouter({
    agent: agent(account, now),
    apiKey: apiKey(account),
    apps,
    canva: canva(canvases, canvasShares),
    chat: {
      ...chat(chats, now),
      debugData: chatDebug(account, chats, now),
      // The spread comes last, so an entry named "person" in the account's own data would replace
      // the person here. That name has to stay free.
      exportPersonalData: () =>
        parts.downloads.offer("my-data.json", { person: account.person, ...account.own.all() })
    },
    chatShare: chatShare(chats),
    chatWork: chatWork(account),
    client,
    customEmoji: customEmoji(account, data),
    desktop: desktop(parts.identity),
    event: event(parts.onEvent),
    export: { exportMutation: (request) => exportCanvas(canvases, request) },
    featureMetadata: featureMetadata(account),
    file: {
      // The person comes from the closure and not from the request, so uploads are filed under the
      // one for whom these answers were opened.
      createUploads: (attachments) => files.createUploads(personId, attachments),
      uploadFile: (request) => files.uploadFile(personId, request)
    },
    integrations: integrations(
      account,
      withGitConnectors(connectors(account, parts.connectorSignIns), account, parts.gitProviderPage)
    ),
    knowledgeBase: knowledgeBase(account, now),
    library: library(account, own),
    meetingNotes: meetingNotes(account, files, parts.calendarOfDay, chats, now),
    memories: memories(account, now),
    message: message(chats),
    news: news(chats),
    notifications: notifications(chats, now),
    organization: organization(account),
    permission: permission(account),
    personalization: personalization(account),
    plugins: plugins(account, chats),
    principals: principals(account),
    project: project(account, chats, now),
    scheduledTask: scheduledTask(tasks, taskRuns, now),
    session: session(account),
    settings: settings(account),
    skills: skills(account, chats),
    user: user(account, () => {
      // The account goes first. If removing it throws, the identity service still knows the
      // person.
      account.remove()
      parts.identity.forget(personId)
    }),
    userMetadata: userMetadata(account),
    voice: voice(parts.voiceRooms, chats, replies),
    workflow: own.runs,
    workspace: workspace(account)
  })
}

/** Each organization, or each workspace, has its own, which stays for whoever comes back. */
function inPlace(
  account: Account,
  basePath: string,
  idOfPlace: (account: Account) => string,
  makeRouter: (place: Account) => AnyRouter
): Answer {
  // Lives as long as the handler does, so coming back to a place finds the same router with
  // whatever it holds.
  const known = new Map<string, Answer>()
  return (request, response) => {
    // Read at each request, because the account may have moved to another place since the last
    // one.
    const id = idOfPlace(account)
    // A new router gets an account fixed to the present place. With the account itself, a router
    // kept under one id would follow the person to the next place. Requests from A, B and A again
    // make two routers, and the third request is answered by the first.
    const answer =
      known.get(id) ??
      createHTTPHandler({
        basePath,
        router: makeRouter(account.at(account.organization.id, account.workspace.id)),
        onError: reportFailure
      })
    known.set(id, answer)
    answer(request, response)
  }
}

/**
 * Prints failures of the service itself. Other codes, such as NOT_FOUND or BAD_REQUEST, go back to
 * the caller without a line in the console.
 */
function reportFailure({ error, path }: { error: TRPCError; path?: string | undefined }): void {
  if (error.code === "INTERNAL_SERVER_ERROR") console.error(`The cloud failed: ${path}`, error)
}
