import type { IncomingMessage, ServerResponse } from "node:http"
import type { Duplex } from "node:stream"
import { ARTIFACT_FILE_PATH } from "#shared/records/chat-files/artifactFiles.ts"
import { customEmojiPath } from "#shared/records/custom-emoji/index.ts"
import { KNOWLEDGE_FILE_PATH } from "#shared/records/knowledge/paths.ts"
import { readAloudPath } from "#shared/records/read-aloud/index.ts"
import { runEventsPath } from "#shared/records/workflows/index.ts"
import { BOT_TRPC_PATH } from "#shared/service/bots/botPaths.ts"
import { CODE_TRPC_PATH } from "#shared/service/code/codePaths.ts"
import { INTERNAL_REPORT_PATH } from "#shared/service/internalReport.ts"
import { LIVE_TRANSCRIPTION_PATH } from "#shared/service/liveTranscription.ts"
import { VOICE_INPUT_PATH } from "#shared/service/voiceInput.ts"
import { VOICE_ROOM_PATH } from "#shared/service/voiceRoom.ts"
import { answerSandbox, isForSandbox } from "./app-sandbox/answerSandbox.ts"
import { answerAppPage, appPagePath } from "./app-servers/answerAppPage.ts"
import type { CloudData } from "./base/CloudData.ts"
import { StoppableClock } from "./base/StoppableClock.ts"
import { LiveDoor } from "./bots/computer/LiveDoor.ts"
import { liveHost } from "./bots/computer/liveTickets.ts"
import { isCanvasFile } from "./canvases/answerCanvasFile.ts"
import { GitProviderPage } from "./coding/git-providers/GitProviderPage.ts"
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
import { calendarOfDay } from "./meetings/calendar.ts"
import { TranscriptionDoor } from "./meetings/TranscriptionDoor.ts"
import {
  openPersonalAnswers,
  PROCEDURES_PATH,
  type PersonalAnswers
} from "./openPersonalAnswers.ts"
import { Account } from "./people/Account.ts"
import { firstPeople, People } from "./people/People.ts"
import { answerPicture, picturePath } from "./pictures/answerPicture.ts"
import { chatPath } from "./replies/answerChatRequest.ts"
import { answerInternalReport } from "./reports/answerInternalReport.ts"
import { VoiceInputDoor } from "./speech/VoiceInputDoor.ts"
import { VoiceRoomDoor } from "./voice/VoiceRoomDoor.ts"
import { answerWebApp } from "./web-apps/answerWebApp.ts"
import { BridgeDoor } from "./workspace/BridgeDoor.ts"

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
  /** What stands in people's calendars. */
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
    else if (url.startsWith(PROCEDURES_PATH)) this.#answersTo(request).procedure(request, response)
    else if (url.startsWith(`${CODE_TRPC_PATH}/`)) this.#answersTo(request).code(request, response)
    else if (url.startsWith(`${BOT_TRPC_PATH}/`)) this.#answersTo(request).bots(request, response)
    else if (url.startsWith(`${chatPath}/`)) this.#answersTo(request).chat(request, response)
    else if (url.startsWith(`${runEventsPath}?`))
      this.#answersTo(request).runEvents(request, response)
    else if (url.startsWith(`${readAloudPath}?`)) this.#answersTo(request).speech(request, response)
    else if (isCanvasFile(url)) this.#answersTo(request).canvasFile(request, response)
    else if (url.startsWith(`${picturePath}/`)) answerPicture(request, response)
    else if (url.startsWith(`${customEmojiPath}/`)) {
      answerCustomEmojis(request, response, this.#accountOf(request), this.#data)
    } else if (url === INTERNAL_REPORT_PATH) {
      await answerInternalReport(request, response, this.#accountOf(request))
    } else if (url.startsWith(ARTIFACT_FILE_PATH)) answerArtifactRequest(request, response)
    else if (url.startsWith(KNOWLEDGE_FILE_PATH)) {
      answerKnowledgeFile(request, response, this.#accountOf(request).own)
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

  #accountOf(request: IncomingMessage): Account {
    return new Account(this.#personWhoAsks(request), this.#people, this.#data)
  }

  #answersTo(request: IncomingMessage): PersonalAnswers {
    const personId = this.#personWhoAsks(request)
    const answers =
      this.#answers.get(personId) ??
      openPersonalAnswers(personId, {
        data: this.#data,
        people: this.#people,
        files: this.#files,
        clock: this.clock,
        identity: this.identity,
        bridges: this.bridges,
        voiceRooms: this.#voiceRooms,
        connectorSignIns: this.#connectorSignIns,
        gitProviderPage: this.#gitProviderPage,
        downloads: this.#downloads,
        timesLonger: () => this.answersTimesLonger,
        calendarOfDay: (midnight) => this.calendarOfDay(midnight),
        onEvent: (event) => this.arrived.push(event)
      })
    this.#answers.set(personId, answers)
    return answers
  }
}

/** One request may ask several procedures, by their names with commas in between. */
function asksOnlyForEverybody(url: string): boolean {
  if (!url.startsWith(PROCEDURES_PATH)) return false
  const [path = ""] = url.slice(PROCEDURES_PATH.length).split("?")
  return path.split(",").every((name) => proceduresForEverybody.has(name))
}
