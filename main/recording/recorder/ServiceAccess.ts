/*
 * Joins the recorder to the service by three roads: procedure calls, uploads of bytes to storage,
 * and a live transcription socket. Both kinds of procedure client come from one private builder
 * and differ just in the fetch they are given, which decides for whom they ask. The options from
 * construction are the state that the methods share.
 */
import type { Session } from "#desktop-shell"
import type { AccountIdentity } from "#shared/desktop/account/index.ts"
import type { TranscriptionAnswer } from "#shared/desktop/recording/transcription.ts"
import { getLogger } from "../../base/telemetry/index.ts"
import {
  type AccountReads,
  type BuildWendleWsHandshakeOptions,
  fetchForUser,
  resolveProceduresURL,
  type TrpcClientOptions
} from "../../service/account/index.ts"
import { putToStorage } from "../../service/storage-transfer/index.ts"
import {
  type LiveStream,
  type LiveStreamOptions,
  resolveWendleWsURL,
  startLiveStream
} from "../live-transcription/index.ts"
import {
  type AudioClip,
  createRecordingProcedureClient,
  type RecordingClient,
  type SaverDependencies,
  toDesktopApiError,
  transcribeAudioViaMainWithoutTimeout
} from "../unsaved-meetings/index.ts"

/**
 * 600,000 milliseconds, or ten minutes, for an upload with all its parts: the signal starts to
 * count when the upload is asked for.
 */
const UPLOAD_TIMEOUT_MS = 10 * 60_000

const log = getLogger("recording")

export interface ServiceAccessOptions {
  readonly service: Omit<TrpcClientOptions, "url"> & Pick<Session, "fetch">
  readonly readAccount: AccountReads["readAccount"]
  readonly getSessionVersion: () => string | null
  readonly buildHandshake: BuildWendleWsHandshakeOptions
}

/** All ways from a recording to the service. */
export class ServiceAccess {
  /** Asks for whoever is signed in. */
  readonly recordingProcedureClient: RecordingClient
  readonly #options: ServiceAccessOptions

  constructor(options: ServiceAccessOptions) {
    // Has to come before the client is made, since #createClient reads this field.
    this.#options = options
    this.recordingProcedureClient = this.#createClient(options.service.fetch)
  }

  /** Asks for this user where they are now, and nowhere else. */
  readonly openClient = (user: AccountIdentity, signal: AbortSignal): RecordingClient => {
    const { service, readAccount } = this.#options
    return this.#createClient(fetchForUser({ fetch: service.fetch, user, readAccount, signal }))
  }

  /**
   * As an arrow function in a field it keeps its this, so it can be handed on by itself as a
   * dependency.
   */
  readonly upload: SaverDependencies["upload"] = ({ uploadUrl, headers }, bytes) =>
    putToStorage(this.#options.service, {
      url: uploadUrl,
      headers,
      byteLength: bytes.length,
      // A view on the same memory, not a copy: the bytes must stay unchanged until the upload is
      // over.
      readPart: async (start, end) => bytes.subarray(start, end),
      signal: AbortSignal.timeout(UPLOAD_TIMEOUT_MS)
    })

  /** Has a clip written down as a whole. */
  async transcribe(clip: AudioClip): Promise<TranscriptionAnswer> {
    const { fetch } = this.#options.service
    try {
      const data = await transcribeAudioViaMainWithoutTimeout(
        this.recordingProcedureClient,
        clip,
        fetch
      )
      return { type: "success", data }
    } catch (error) {
      // A failure comes back as an answer, so callers look at the type instead of catching.
      return { type: "error", error: toDesktopApiError(error) }
    }
  }

  startLiveStream(meeting: Omit<LiveStreamOptions, "resolveURL" | "buildHandshake">): LiveStream {
    return startLiveStream({
      ...meeting,
      resolveURL: () => resolveWendleWsURL(),
      buildHandshake: (wsUrl) =>
        this.#options.buildHandshake({
          wsUrl,
          logLabel: { logger: log, socketName: "transcription" }
        })
    })
  }

  #createClient(fetch: TrpcClientOptions["fetch"]): RecordingClient {
    const { service, getSessionVersion } = this.#options
    // The fetch and url stand after the spread, so the given fetch wins over the one in service.
    return createRecordingProcedureClient(
      { ...service, fetch, url: resolveProceduresURL },
      getSessionVersion
    )
  }
}
