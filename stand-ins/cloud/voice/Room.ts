/*
 * Plays the server's part of LiveKit signalling over a web socket and brings one page together
 * with one agent. There are two peer connections: on one the server makes the offer and sends the
 * agent's voice and messages, on the other the page makes the offer and sends its microphone.
 * Opening a room greets the page, sets up candidates, tracks, channels and handlers, and makes the
 * offer last, when they are in place. When the socket closes, the speaking, the agent and both
 * connections end too.
 */
import { Decoder, Encoder } from "@evan/opus"
import {
  DataPacket,
  DataPacket_Kind,
  JoinResponse,
  LeaveRequest,
  LeaveRequest_Action,
  ParticipantInfo,
  ParticipantInfo_State,
  Room as RoomInfo,
  ServerInfo,
  SignalRequest,
  SignalResponse,
  SignalTarget,
  TrackInfo,
  TrackSource,
  TrackType,
  UserPacket
} from "@livekit/protocol"
import {
  MediaStreamTrack,
  RTCPeerConnection,
  RTCRtpCodecParameters,
  RtpHeader,
  RtpPacket
} from "werift"
import type { WebSocket } from "ws"
import { AGENT_CHAT_TOPIC, type AgentChatMessage } from "#shared/service/voiceRoom.ts"
import {
  FRAME_MS,
  HEARD_SAMPLE_RATE,
  VOICE_SAMPLE_RATE,
  type OpenAgent,
  type RoomAgent
} from "./RoomAgent.ts"

/**
 * Taken from what the constructor accepts, so that each case can only be sent with the value that
 * belongs to it.
 */
type SignalMessage = NonNullable<
  NonNullable<ConstructorParameters<typeof SignalResponse>[0]>["message"]
>

/**
 * Both ids are told in the greeting and again in the offer. They must agree, or the page cannot
 * tell whose track it receives.
 */
const agentId = "PA_agent"
const agentTrackId = "TR_agent"
const microphone = {
  type: TrackType.AUDIO,
  source: TrackSource.MICROPHONE,
  mimeType: "audio/opus"
}
/**
 * Without ICE servers only the machine's own addresses are offered, with the loopback address
 * added for a page on the same machine. Opus over RTP is declared with two channels even when the
 * sound is mono, as it is here.
 */
const connectionSettings: ConstructorParameters<typeof RTCPeerConnection>[0] = {
  codecs: {
    audio: [
      new RTCRtpCodecParameters({
        mimeType: "audio/opus",
        clockRate: VOICE_SAMPLE_RATE,
        channels: 2
      })
    ],
    video: []
  },
  iceServers: [],
  iceUseIpv6: false,
  iceAdditionalHostAddresses: ["127.0.0.1"],
  bundlePolicy: "max-bundle"
}

/** For whoever looks for a room that was lost: it is gone, and a new one is open. */
export function leadToNewRoom(page: WebSocket): void {
  const value = new LeaveRequest({ action: LeaveRequest_Action.RECONNECT })
  // Has to go out before the socket closes, since a closed socket alone would not tell the client
  // to join anew.
  page.send(new SignalResponse({ message: { case: "leave", value } }).toBinary())
  page.close()
}

/** One person and one agent, who hear each other. It is there as long as the person is. */
export class Room {
  readonly #page: WebSocket
  readonly #openAgent: OpenAgent
  readonly #toPage = new RTCPeerConnection(connectionSettings)
  readonly #fromPage = new RTCPeerConnection(connectionSettings)
  readonly #voice = new MediaStreamTrack({ kind: "audio" })
  readonly #encoder = new Encoder({
    channels: 1,
    sample_rate: VOICE_SAMPLE_RATE,
    application: "voip"
  })

  constructor(page: WebSocket, openAgent: OpenAgent) {
    this.#page = page
    this.#openAgent = openAgent
  }

  async open(): Promise<void> {
    this.#welcome()
    for (const [connection, target] of [
      [this.#toPage, SignalTarget.SUBSCRIBER],
      [this.#fromPage, SignalTarget.PUBLISHER]
    ] as const) {
      // Subscribed before any description is set, because that is what starts the search for
      // candidates. An empty candidate only marks the end of the search and is not passed on.
      connection.onIceCandidate.subscribe((candidate) => {
        if (!candidate) return
        const candidateInit = JSON.stringify(candidate.toJSON())
        this.#signal({ case: "trickle", value: { candidateInit, target } })
      })
    }
    // The track and the channels must exist before the offer is made, because it describes only
    // what is there by then.
    this.#toPage.addTransceiver(this.#voice, { direction: "sendonly" })
    const messages = this.#toPage.createDataChannel("_reliable")
    this.#toPage.createDataChannel("_lossy", { ordered: false, maxRetransmits: 0 })
    const agent = this.#openAgent((message) => {
      // What the agent tells before the channel is open is dropped and not kept for later.
      if (messages.readyState === "open") messages.send(toPacket(message))
    })
    this.#fromPage.onTrack.subscribe((heard) => {
      // Each track gets its own decoder, because Opus carries state from one packet to the next.
      const decoder = new Decoder({ channels: 1, sample_rate: HEARD_SAMPLE_RATE })
      heard.onReceiveRtp.subscribe(({ payload }) => agent.hear(decoder.decode(payload)))
    })
    const stopSpeaking = this.#letSpeak(agent)
    this.#page.on("message", (bytes) => void this.#answer(bytes as Buffer))
    this.#page.on("close", () => {
      stopSpeaking()
      agent.leave()
      void this.#toPage.close()
      void this.#fromPage.close()
    })
    await this.#offerVoice()
  }

  #welcome(): void {
    this.#signal({
      case: "join",
      value: new JoinResponse({
        room: new RoomInfo({ sid: "RM_talk", name: "talk" }),
        participant: toParticipant("PA_person", "person"),
        otherParticipants: [
          toParticipant(agentId, "agent", [new TrackInfo({ sid: agentTrackId, ...microphone })])
        ],
        subscriberPrimary: true,
        serverInfo: new ServerInfo({ version: "1.9.0", protocol: 16 }),
        pingInterval: 5,
        pingTimeout: 15
      })
    })
  }

  /** Frame by frame, as time passes. Gives the function that ends it. */
  #letSpeak(agent: RoomAgent): () => void {
    let frames = 0
    let next = performance.now()
    const timer = setInterval(() => {
      // The timer may come late, so the clock decides how many frames are due. After a delay of
      // three frames the loop sends three, and as next grows by whole frames, the delays do not
      // add up.
      for (; next < performance.now(); next += FRAME_MS, frames += 1) {
        // The sequence number has 16 bits: frame 65535 keeps its number and frame 65536 starts
        // again at 0. The timestamp counts samples, not milliseconds; at 48000 a second, frames of
        // 20 ms would move it on by 960.
        const header = new RtpHeader({
          sequenceNumber: frames & 0xffff,
          timestamp: (frames * VOICE_SAMPLE_RATE * FRAME_MS) / 1000,
          payloadType: 96,
          ssrc: 1
        })
        const sound = Buffer.from(this.#encoder.encode(agent.speak()))
        this.#voice.writeRtp(new RtpPacket(header, sound))
      }
    }, FRAME_MS / 2)
    return () => clearInterval(timer)
  }

  async #offerVoice(): Promise<void> {
    await this.#toPage.setLocalDescription(await this.#toPage.createOffer())
    const { sdp } = this.#toPage.localDescription!
    // The library leaves this line out, and clients know a track only by it.
    const trackLine = `a=msid:${agentId}|${agentTrackId} ${agentTrackId}`
    // Only the text that is sent gets the line; the connection's own description stays as the
    // library made it. The voice is the one track that is only sent, so the first match is the
    // right one.
    const named = sdp.replace("a=sendonly", `a=sendonly\r\n${trackLine}`)
    this.#signal({ case: "offer", value: { type: "offer", sdp: named, id: 1 } })
  }

  async #answer(bytes: Buffer): Promise<void> {
    const { case: kind, value } = SignalRequest.fromBinary(new Uint8Array(bytes)).message
    switch (kind) {
      case "addTrack": {
        const track = new TrackInfo({ sid: "TR_person", ...microphone })
        // The client's own id for the track goes back with it, so that the client can match the
        // answer to what it asked for.
        this.#signal({ case: "trackPublished", value: { cid: value.cid, track } })
        break
      }
      case "ping":
        this.#signal({ case: "pong", value })
        break
      // The newer kind of ping. It gets the client's own time back, from which the client can work
      // out how long the way took.
      case "pingReq": {
        const pong = { lastPingTimestamp: value.timestamp, timestamp: BigInt(Date.now()) }
        this.#signal({ case: "pongResp", value: pong })
        break
      }
      // Answers the offer from #offerVoice, so it belongs to the connection that leads to the
      // page.
      case "answer":
        await this.#toPage.setRemoteDescription({ type: "answer", sdp: value.sdp })
        break
      case "trickle": {
        // The target is named from the page's side: where it subscribes, this side sends.
        const isForVoice = value.target === SignalTarget.SUBSCRIBER
        const connection = isForVoice ? this.#toPage : this.#fromPage
        // One of many ways to each other may well lead nowhere.
        await connection.addIceCandidate(JSON.parse(value.candidateInit)).catch(() => {})
        break
      }
      case "offer": {
        // The order is fixed: an answer can only be made to an offer that is already set, and the
        // local description can be read only once the answer is set. The offer's id goes back with
        // it to show which one is answered.
        await this.#fromPage.setRemoteDescription({ type: "offer", sdp: value.sdp })
        await this.#fromPage.setLocalDescription(await this.#fromPage.createAnswer())
        const { sdp } = this.#fromPage.localDescription!
        this.#signal({ case: "answer", value: { type: "answer", sdp, id: value.id } })
        break
      }
      case "leave":
        // The rest is cleared up by the close handler from open(), as when the connection breaks.
        this.#page.close()
        break
      default:
    }
  }

  #signal(message: SignalMessage): void {
    // Candidates and answers may still turn up after the page has gone. They are dropped, as there
    // is nobody to read them.
    if (this.#page.readyState === this.#page.OPEN) {
      this.#page.send(new SignalResponse({ message }).toBinary())
    }
  }
}

const toParticipant = (sid: string, identity: string, tracks: TrackInfo[] = []): ParticipantInfo =>
  new ParticipantInfo({
    sid,
    identity,
    tracks,
    state: ParticipantInfo_State.ACTIVE,
    permission: { canPublish: true, canSubscribe: true, canPublishData: true }
  })

function toPacket(message: AgentChatMessage): Buffer {
  // Wrapped twice: the JSON lies in a user packet, whose topic tells the page what it is, and that
  // lies in the data packet which LiveKit clients expect on the channel.
  const payload = new TextEncoder().encode(JSON.stringify(message))
  const value = new UserPacket({ participantIdentity: "agent", topic: AGENT_CHAT_TOPIC, payload })
  const packet = new DataPacket({
    kind: DataPacket_Kind.RELIABLE,
    participantIdentity: "agent",
    value: { case: "user", value }
  })
  return Buffer.from(packet.toBinary())
}
