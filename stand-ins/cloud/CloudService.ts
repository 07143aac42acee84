import type { TRPCError } from "@trpc/server"
import { createHTTPHandler } from "@trpc/server/adapters/standalone"
import type { IncomingMessage, ServerResponse } from "node:http"
import type { Duplex } from "node:stream"
import { ARTIFACT_FILE_PATH } from "#shared/records/chat-files/artifactFiles.ts"
import { MAX_UPLOAD_ATTACHMENT_SIZE_BYTES } from "#shared/records/chat-files/index.ts"
import { customEmojiPath } from "#shared/records/custom-emoji/index.ts"
import { KNOWLEDGE_FILE_PATH } from "#shared/records/knowledge/paths.ts"
import { readAloudPath } from "#shared/records/read-aloud/index.ts"
import { runEventsPath } from "#shared/records/workflows/index.ts"
import { BOT_TRPC_PATH } from "#shared/service/bots/botPaths.ts"
import { CODE_TRPC_PATH } from "#shared/service/code/codePaths.ts"
import { INTERNAL_REPORT_PATH } from "#shared/service/internalReport.ts"
import { LIVE_TRANSCRIPTION_PATH } from "#shared/service/liveTranscription.ts"
import { serviceRouter } from "#shared/service/serviceRouter.ts"
import { VOICE_INPUT_PATH } from "#shared/service/voiceInput.ts"
import { VOICE_ROOM_PATH } from "#shared/service/voiceRoom.ts"
import { AgentStore } from "./agents/AgentStore.ts"
import { answerSandbox, isForSandbox } from "./app-sandbox/answerSandbox.ts"
import { answerAppPage, appPagePath } from "./app-servers/answerAppPage.ts"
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
import { StoppableClock } from "./base/StoppableClock.ts"
import { LiveDoor } from "./bots/computer/LiveDoor.ts"
import { liveHost } from "./bots/computer/liveTickets.ts"
import { makeBotRouter } from "./bots/makeBotRouter.ts"
import { answerCanvasFile, isCanvasFile } from "./canvases/answerCanvasFile.ts"
import { CanvasShares } from "./canvases/CanvasShares.ts"
import { CanvasStore } from "./canvases/CanvasStore.ts"
import { exportCanvas } from "./canvases/exportCanvas.ts"
import { Chats } from "./chats/Chats.ts"
import { makeCodeRouter } from "./coding/Coding.ts"
import { withGitConnectors } from "./coding/git-providers/gitConnectors.ts"
import { GitProviderPage } from "./coding/git-providers/GitProviderPage.ts"
import { connectors } from "./connectors/connectors.ts"
import { ConnectorTools } from "./connectors/ConnectorTools.ts"
import { SignInPage } from "./connectors/SignInPage.ts"
import { answerCustomEmojis } from "./custom-emojis/answerCustomEmojis.ts"
import { answerDashboard, dashboardPath } from "./dashboard/answerDashboard.ts"
import { Downloads } from "./dashboard/Downloads.ts"
import { spoil, type Fault } from "./Faults.ts"
import { answerArtifactRequest } from "./files/answerArtifactRequest.ts"
import { answerFileRequest, answerStorageRequest } from "./files/answerFileRequest.ts"
import { readPath, storagePath, StoredFiles } from "./files/StoredFiles.ts"
import { identityPath, IdentityService } from "./identity/IdentityService.ts"
import { issuerPath } from "./identity/oidcSettings.ts"
import { answerKnowledgeFile } from "./knowledge/answerKnowledgeFile.ts"
import { Crawlers } from "./libraries/crawler/Crawlers.ts"
import { LibraryDocuments } from "./libraries/LibraryDocuments.ts"
import { LibraryStore } from "./libraries/LibraryStore.ts"
import { calendarOfDay } from "./meetings/calendar.ts"
import { Meetings } from "./meetings/Meetings.ts"
import { TranscriptionDoor } from "./meetings/TranscriptionDoor.ts"
import { Account } from "./people/Account.ts"
import { firstPeople, People } from "./people/People.ts"
import { permission } from "./people/permission.ts"
import { answerPicture, picturePath } from "./pictures/answerPicture.ts"
import { PluginStore } from "./plugins/PluginStore.ts"
import { answerChatRequest, chatPath } from "./replies/answerChatRequest.ts"
import { ComputerAnswers } from "./replies/ComputerAnswers.ts"
import { ConnectorAnswers } from "./replies/ConnectorAnswers.ts"
import { firstMessagesOf } from "./replies/firstMessages.ts"
import { Replies } from "./replies/Replies.ts"
import { answerInternalReport } from "./reports/answerInternalReport.ts"
import { SkillStore } from "./skills/SkillStore.ts"
import { answerSpeech } from "./speech/answerSpeech.ts"
import { VoiceInputDoor } from "./speech/VoiceInputDoor.ts"
import { TaskRuns } from "./tasks/TaskRuns.ts"
import { TaskStore } from "./tasks/TaskStore.ts"
import { VoiceRoomDoor } from "./voice/VoiceRoomDoor.ts"
import { answerWebApp } from "./web-apps/answerWebApp.ts"
import { answerRunEvents } from "./workflows/answerRunEvents.ts"
import { WorkflowRuns } from "./workflows/WorkflowRuns.ts"
import { BridgeDoor } from "./workspace/BridgeDoor.ts"

type Answer = (request: IncomingMessage, response: ServerResponse) => void

/** What answers one person. */
interface PersonalAnswers {
  readonly procedure: Answer
  readonly code: Answer
  readonly bots: Answer
  readonly chat: Answer
  readonly runEvents: Answer
  readonly speech: Answer
  readonly canvasFile: Answer
  readonly taskRuns: TaskRuns
}

const proceduresPath = "/api/trpc/"
/** What the app asks before anybody has signed in. */
const proceduresForEverybody: ReadonlySet<string> = new Set(["desktop.config"])

/**
 * What pages load by themselves, which cannot prove whose they are: drawings that hold nothing of
 * anybody, files at a signed address, and rooms, which want a token.
 */
const forPages = [`${picturePath}/`, `${storagePath}/`, VOICE_ROOM_PATH]

/** Answers as the cloud does, from what it has stored. */
export class CloudService {
  /** What tests want to go wrong. */
  fault: Fault = {}
  /** How many times longer than usual the chat's answers take, for tests. With 0 they come whole. */
  answersTimesLonger = 1
  /** By which everything goes that takes time. Tests stop it. */
  readonly clock = new StoppableClock()
  /** Method and address of each request, in their order, and the usage events that came. */
  readonly arrived: string[] = []
  /** What stands in people's calendars. Tests have empty days until they want another one. */
  calendarOfDay = calendarOfDay
  /** Whether tests of what lies below the sign-in want everybody to be taken for the first person. */
  welcomesStrangers = false
  readonly identity: IdentityService
  /** Where people's computers wait for what answers want of them. */
  readonly bridges = new BridgeDoor()
  readonly #liveDoor = new LiveDoor()
  readonly #transcription = new TranscriptionDoor()
  readonly #voiceInput = new VoiceInputDoor()
  readonly #voiceRooms = new VoiceRoomDoor()
  readonly #data: CloudData
  readonly #people: People
  readonly #connectorSignIns = new SignInPage()
  readonly #gitProviderPage = new GitProviderPage()
  readonly #downloads = new Downloads()
  readonly #files: StoredFiles
  /** By the person who asks. */
  readonly #answers = new Map<string, PersonalAnswers>()

  constructor(data: CloudData) {
    this.#data = data
    this.#people = new People(data)
    this.#files = new StoredFiles(data, this.clock.now)
    this.identity = new IdentityService(data, this.#people)
  }

  answer = async (request: IncomingMessage, response: ServerResponse): Promise<void> => {
    const { method, url = "" } = request
    this.arrived.push(`${method} ${url}`)
    if (!(await spoil(this.fault, request, response))) return
    if (isForSandbox(request)) {
      if (request.headers.host === liveHost) this.#liveDoor.answer(request, response)
      else if (!answerWebApp(request, response)) answerSandbox(request, response)
      return
    }
    if (url.startsWith(`${identityPath}/`)) await this.identity.answer(request, response)
    else if (this.identity.issuer && url.startsWith(`${issuerPath}/`))
      await this.identity.issuer.answer(request, response)
    else if (!this.#maySee(request)) await spoil({ status: 401 }, request, response)
    else if (url.startsWith(VOICE_ROOM_PATH)) this.#voiceRooms.answer(response)
    else if (url.startsWith(`${dashboardPath}/`)) answerDashboard(request, response)
    else if (url.startsWith(proceduresPath)) this.#answersTo(request).procedure(request, response)
    else if (url.startsWith(`${CODE_TRPC_PATH}/`)) this.#answersTo(request).code(request, response)
    else if (url.startsWith(`${BOT_TRPC_PATH}/`)) this.#answersTo(request).bots(request, response)
    else if (url.startsWith(`${chatPath}/`)) this.#answersTo(request).chat(request, response)
    else if (url.startsWith(`${runEventsPath}?`))
      this.#answersTo(request).runEvents(request, response)
    else if (url.startsWith(`${readAloudPath}?`)) this.#answersTo(request).speech(request, response)
    else if (isCanvasFile(url)) this.#answersTo(request).canvasFile(request, response)
    else if (url.startsWith(`${picturePath}/`)) answerPicture(request, response)
    else if (url.startsWith(`${customEmojiPath}/`)) {
      const account = new Account(this.#personWhoAsks(request), this.#people, this.#data)
      answerCustomEmojis(request, response, account, this.#data)
    } else if (url === INTERNAL_REPORT_PATH) {
      const account = new Account(this.#personWhoAsks(request), this.#people, this.#data)
      await answerInternalReport(request, response, account)
    } else if (url.startsWith(ARTIFACT_FILE_PATH)) answerArtifactRequest(request, response)
    else if (url.startsWith(KNOWLEDGE_FILE_PATH)) {
      const { own } = new Account(this.#personWhoAsks(request), this.#people, this.#data)
      answerKnowledgeFile(request, response, own)
    } else if (url.startsWith(`${appPagePath}/`)) await answerAppPage(request, response)
    else if (url.startsWith(`${storagePath}/`))
      await answerStorageRequest(request, response, this.#files)
    else if (url === readPath || url.startsWith(`${readPath}/`))
      await answerFileRequest(request, response, this.#files, this.#personWhoAsks(request))
    else response.writeHead(404).end()
  }

  /** As if the service had been there since then, for tests. */
  async runTasksSince(time: number): Promise<void> {
    for (const { taskRuns } of this.#answers.values()) await taskRuns.runSince(time)
  }

  /**
   * Somebody wants to stay connected. A page that shows a bot's browser, or talks, proves itself by its ticket; a computer
   * that waits for the workspace of a chat, by its certificate and whose it is.
   */
  acceptSocket(request: IncomingMessage, socket: Duplex, head: Buffer, isGuest: boolean): void {
    if (request.headers.host === liveHost) {
      this.#liveDoor.accept(request, socket, head)
      return
    }
    if (this.#voiceRooms.isFor(request)) {
      this.#voiceRooms.accept(request, socket, head)
      return
    }
    this.arrived.push(`UPGRADE ${request.url}`)
    if (!isGuest) {
      socket.destroy()
      return
    }
    const personId = this.identity.personOf(request.headers)
    if (request.url === VOICE_INPUT_PATH) {
      const isSpoiled = VOICE_INPUT_PATH.includes(this.fault.path ?? "")
      void this.#voiceInput.accept(request, socket, head, personId, isSpoiled ? this.fault : {})
      return
    }
    const door = request.url === LIVE_TRANSCRIPTION_PATH ? this.#transcription : this.bridges
    door.accept(request, socket, head, personId)
  }

  /** Whether a request is answered that may come from any user of this machine. */
  answersStrangers(request: IncomingMessage): boolean {
    const { url = "" } = request
    if (isForSandbox(request)) return true
    // A person signs in there in a browser of their own.
    if (this.identity.issuer && url.startsWith(`${issuerPath}/`)) return true
    return forPages.some((path) => url.startsWith(path))
  }

  #maySee({ url = "", headers }: IncomingMessage): boolean {
    return (
      this.welcomesStrangers ||
      this.identity.personOf(headers) !== null ||
      forPages.some((path) => url.startsWith(path)) ||
      asksOnlyForEverybody(url)
    )
  }

  #personWhoAsks({ headers }: IncomingMessage): string {
    return this.identity.personOf(headers) ?? firstPeople[0].id
  }

  #answersTo(request: IncomingMessage): PersonalAnswers {
    const personId = this.#personWhoAsks(request)
    const known = this.#answers.get(personId)
    if (known) return known
    const account = new Account(personId, this.#people, this.#data)
    const { now } = this.clock
    const chats = new Chats(account, now, firstMessagesOf)
    const canvases = new CanvasStore(chats, now, this.#files, personId)
    const canvasShares = new CanvasShares(account, canvases, now)
    const timesLonger = () => this.answersTimesLonger
    const libraries = new LibraryStore(account, now)
    const documents = new LibraryDocuments(libraries, this.#files, now, timesLonger)
    const crawlers = new Crawlers(libraries, documents, now, timesLonger)
    const tasks = new TaskStore(account, now)
    const openReplies = (account: Account, chats: Chats, clock: Clock) =>
      new Replies(
        chats,
        new AgentStore(account),
        new PluginStore(account),
        new SkillStore(account),
        account.own,
        clock,
        timesLonger,
        documents,
        (task) => tasks.plan(task),
        new Meetings(account, now)
      )
    const replies = openReplies(account, chats, this.clock)
    const connectorAnswers = new ConnectorAnswers(chats, replies, new ConnectorTools(account))
    const computerAnswers = new ComputerAnswers({
      chats,
      replies,
      clock: this.clock,
      lineOf: (requestId) => this.bridges.lineOf(personId, requestId)
    })
    const runs = new WorkflowRuns(
      chats,
      account.own,
      this.clock,
      () => this.answersTimesLonger === 0
    )
    const taskRuns = new TaskRuns({
      account,
      store: tasks,
      clock: this.clock,
      stops: chats.stops,
      openReplies,
      timesLonger
    })
    taskRuns.follow()
    const procedure = createHTTPHandler({
      basePath: "/api/trpc/",
      // Of what is larger, no more is read.
      maxBodySize: 1.01 * MAX_UPLOAD_ATTACHMENT_SIZE_BYTES,
      router: serviceRouter({
        agent: agent(account, now),
        apiKey: apiKey(account),
        apps,
        canva: canva(canvases, canvasShares),
        chat: {
          ...chat(chats, now),
          debugData: chatDebug(account, chats, now),
          exportPersonalData: () =>
            this.#downloads.offer("my-data.json", { person: account.person, ...account.own.all() })
        },
        chatShare: chatShare(chats),
        chatWork: chatWork(account),
        client,
        customEmoji: customEmoji(account, this.#data),
        desktop: desktop(this.identity),
        event: event((arrived) => this.arrived.push(arrived)),
        export: { exportMutation: (request) => exportCanvas(canvases, request) },
        featureMetadata: featureMetadata(account),
        file: {
          createUploads: (attachments) => this.#files.createUploads(personId, attachments),
          uploadFile: (request) => this.#files.uploadFile(personId, request)
        },
        integrations: integrations(
          account,
          withGitConnectors(
            connectors(account, this.#connectorSignIns),
            account,
            this.#gitProviderPage
          )
        ),
        knowledgeBase: knowledgeBase(account, now),
        library: library(account, { libraries, documents, crawlers }),
        meetingNotes: meetingNotes(
          account,
          this.#files,
          (midnight) => this.calendarOfDay(midnight),
          chats,
          now
        ),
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
          account.remove()
          this.identity.forget(personId)
        }),
        userMetadata: userMetadata(account),
        voice: voice(this.#voiceRooms, chats, replies),
        workflow: runs,
        workspace: workspace(account)
      }),
      onError: reportFailure
    })
    /** By organization. */
    const code = new Map<string, Answer>()
    const openCode = (): Answer => {
      const { organization, workspace } = account
      const known = code.get(organization.id)
      if (known) return known
      const answer = createHTTPHandler({
        basePath: `${CODE_TRPC_PATH}/`,
        router: makeCodeRouter(
          account.at(organization.id, workspace.id),
          this.#files,
          this.clock,
          timesLonger,
          this.#gitProviderPage
        ),
        onError: reportFailure
      })
      code.set(organization.id, answer)
      return answer
    }
    /** By workspace. */
    const bots = new Map<string, Answer>()
    const openBots = (): Answer => {
      const { organization, workspace } = account
      const known = bots.get(workspace.id)
      if (known) return known
      const answer = createHTTPHandler({
        basePath: `${BOT_TRPC_PATH}/`,
        router: makeBotRouter(
          account.at(organization.id, workspace.id),
          this.#files,
          this.clock,
          timesLonger
        ),
        onError: reportFailure
      })
      bots.set(workspace.id, answer)
      return answer
    }
    const answers: PersonalAnswers = {
      procedure,
      bots: (request, response) => openBots()(request, response),
      code: (request, response) => openCode()(request, response),
      chat: (request, response) =>
        void answerChatRequest(request, response, replies, connectorAnswers, computerAnswers),
      runEvents: (request, response) => void answerRunEvents(request, response, runs),
      speech: (request, response) => void answerSpeech(request, response, chats),
      canvasFile: (request, response) =>
        answerCanvasFile(request, response, canvases, canvasShares),
      taskRuns
    }
    this.#answers.set(personId, answers)
    return answers
  }
}

function reportFailure({ error, path }: { error: TRPCError; path?: string | undefined }): void {
  if (error.code === "INTERNAL_SERVER_ERROR") console.error(`The cloud failed: ${path}`, error)
}

/** One request may ask several procedures, by their names with commas in between. */
function asksOnlyForEverybody(url: string): boolean {
  if (!url.startsWith(proceduresPath)) return false
  const [path = ""] = url.slice(proceduresPath.length).split("?")
  return path.split(",").every((name) => proceduresForEverybody.has(name))
}
