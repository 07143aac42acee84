import { Listeners } from "#shared/helpers/values/Listeners.ts"
import type { JoinRequest } from "#shared/service/voice.ts"
import type { AgentChatMessage } from "#shared/service/voiceRoom.ts"
import { logFailure } from "../../base/telemetry/index.ts"
import { takeMicrophone } from "../../parts/voice/index.ts"
import { MicrophoneUnavailable } from "./room/MicrophoneUnavailable.ts"
import type { OpenVoiceRoomOptions, RoomState, VoiceRoom } from "./room/openVoiceRoom.ts"

/** "lost": it had begun, and the room has gone. */
export type VoiceFailure = "microphone" | "unavailable" | "lost"

export interface VoiceConversationServices {
  /** Gives the token for a room. */
  readonly join: (request: JoinRequest, signal: AbortSignal) => Promise<{ readonly token: string }>
  /** Loads the room's client, which few need. */
  readonly loadRoom: () => Promise<(options: OpenVoiceRoomOptions) => Promise<VoiceRoom>>
}

export interface VoiceConversationState extends RoomState {
  /** Null until the agent hears the person. */
  readonly room: VoiceRoom | null
  /** The person wants it so. */
  readonly isMuted: boolean
}

/** A person talks with an agent about one chat. The microphone is open for no longer than that. */
export class VoiceConversation {
  readonly #services: VoiceConversationServices
  readonly #changes = new Listeners()
  readonly #events = new Listeners<[event: AgentChatMessage]>()
  #state: VoiceConversationState | null = null
  #leaving = new AbortController()
  #giveMicrophoneBack: (() => void) | undefined
  #fail: (failure: VoiceFailure) => void = () => {}

  constructor(services: VoiceConversationServices) {
    this.#services = services
  }

  /** Hears what becomes of the conversation. */
  readonly subscribe = this.#events.subscribe

  readonly tell = (event: AgentChatMessage): void => this.#events.tell(event)

  readonly onStateChange = this.#changes.subscribe

  /** Null while nobody talks. */
  readonly getState = (): VoiceConversationState | null => this.#state

  async start(
    url: string,
    request: JoinRequest,
    onFailure: (failure: VoiceFailure) => void
  ): Promise<void> {
    this.end()
    const leaving = new AbortController()
    const { signal } = leaving
    this.#leaving = leaving
    this.#giveMicrophoneBack = takeMicrophone(this.end)
    this.#change({ room: null, status: "connecting", isMuted: false, own: null, agent: null })
    const fail = (failure: VoiceFailure): void => {
      if (signal.aborted) return
      this.end()
      onFailure(failure)
    }
    this.#fail = fail
    try {
      const [openVoiceRoom, { token }] = await Promise.all([
        this.#services.loadRoom(),
        this.#services.join(request, signal)
      ])
      signal.throwIfAborted()
      const room = await openVoiceRoom({
        url,
        token,
        signal,
        onChange: (change) => {
          if (this.#state && !signal.aborted) this.#change({ ...this.#state, ...change })
        },
        onLost: () => fail("lost")
      })
      if (this.#state && !signal.aborted) this.#change({ ...this.#state, room })
    } catch (error) {
      if (signal.aborted) return
      const isDeaf = error instanceof MicrophoneUnavailable
      if (!isDeaf) logFailure("A voice conversation did not begin", error)
      fail(isDeaf ? "microphone" : "unavailable")
    }
  }

  setMuted(isMuted: boolean): void {
    if (this.#state) this.#change({ ...this.#state, isMuted })
  }

  /** Opens the microphone again, or closes it for a while. */
  async setListening(isListening: boolean): Promise<void> {
    const fail = this.#fail
    await this.#state?.room?.setListening(isListening).catch(() => fail("microphone"))
  }

  readonly end = (): void => {
    this.#leaving.abort()
    this.#giveMicrophoneBack?.()
    if (this.#state) this.#change(null)
  }

  #change(state: VoiceConversationState | null): void {
    this.#state = state
    this.#changes.tell()
  }
}
