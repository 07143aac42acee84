import {
  encodeAudioRecords,
  FOLLOWS_CHOICE,
  MICROPHONE_UNAVAILABLE,
  type CaptureOptions,
  type HelperEvent
} from "#shared/desktop/recording/audioHelper.ts"
import { FRAME_DURATION_MS } from "#shared/records/meetings/audioChannels.ts"
import { monotonicNow } from "../monotonicNow.ts"
import { ListenedSource } from "./ListenedSource.ts"
import { followSoundServer, pactl } from "./pactl.ts"
import {
  chooseMicrophone,
  chooseMonitor,
  readSoundServer,
  type SoundServer,
  type Source
} from "./soundServer.ts"
import { listSourceOutputs, readProcessId, type SourceOutput } from "./sourceOutputs.ts"

const RETRY_DELAY_MS = 500
const MAX_ATTEMPTS = 3
/** So long after it has changed what a listener hears, the sound server has said so. */
const NOTICE_MS = 300
const SIGN_OF_LIFE_MS = 1000
/** Two minutes. An app that hangs for longer has silence there. */
const MAX_WAITING_BYTES = 8_000_000

/** Changes that may lead a listener elsewhere, or a better source to it. */
const RELEVANT_CHANGE = /on (server|source-output) |'(new|remove)' on (source|sink) /

interface Side {
  readonly source: ListenedSource
  readonly choose: (server: SoundServer) => Source | null
  /** The name of the source that it should hear, and how often it was sent there in vain. */
  wanted: string | null
  attempts: number
}

/**
 * Hears microphone and speakers, whatever becomes of them. The sound server leads listeners astray: when the only
 * microphone is unplugged, it has them hear what the speakers play, and when headphones are plugged in, it leaves them at
 * the speakers, which are silent now.
 */
export class Capture {
  readonly #sides: readonly Side[]
  readonly #needsMicrophone: boolean
  readonly #tell: (event: HelperEvent) => void
  #stopFollowing = (): void => {}
  #givingSigns: NodeJS.Timeout | undefined
  #retry: NodeJS.Timeout | undefined
  #isChecking = false
  #hasChanged = false
  #hasGivenSign = false
  #isOver = false
  /** The chosen one. */
  #micDeviceName: string | null
  /** The one that is heard. */
  #micName: string | null = null

  constructor(
    { micDeviceName, systemAudio, needsMicrophone }: CaptureOptions,
    tell: (event: HelperEvent) => void
  ) {
    this.#micDeviceName = micDeviceName
    this.#needsMicrophone = needsMicrophone
    this.#tell = tell
    const listeners = { onSound: () => this.#handOver(), onEnd: () => this.#checkLater() }
    const mic = new ListenedSource("mic", listeners)
    const system = new ListenedSource("system", listeners)
    const unsent = { wanted: null, attempts: 0 }
    this.#sides = [
      {
        source: mic,
        choose: (server) => chooseMicrophone(server, this.#micDeviceName),
        ...unsent
      },
      ...(systemAudio ? [{ source: system, choose: chooseMonitor, ...unsent }] : [])
    ]
  }

  async start(): Promise<void> {
    const server = await readSoundServer()
    for (const { source, choose } of this.#sides) {
      const chosen = choose(server)
      if (chosen) {
        source.open(chosen.name)
        if (source.stream === "mic") this.#micName = chosen.description
        continue
      }
      if (source.stream === "mic" && !this.#needsMicrophone) continue
      const code = source.stream === "mic" ? MICROPHONE_UNAVAILABLE : "system_audio_unavailable"
      throw Object.assign(new Error("There is nothing to listen to"), { code })
    }
    this.#stopFollowing = followSoundServer((event) => {
      if (event !== null && !RELEVANT_CHANGE.test(event)) return
      void this.#check()
    })
    this.#givingSigns = setInterval(() => {
      if (!this.#hasGivenSign) this.#tell({ type: "waiting" })
      this.#hasGivenSign = false
    }, SIGN_OF_LIFE_MS)
    const device = this.#micName === null ? {} : { device: this.#micName }
    this.#tell({ type: "started", code: FOLLOWS_CHOICE, ...device })
    // It may have changed while nobody followed yet.
    void this.#check()
  }

  changeMicrophone(name: string | null): void {
    this.#micDeviceName = name
    void this.#check()
  }

  stop(): void {
    this.#isOver = true
    clearInterval(this.#givingSigns)
    clearTimeout(this.#retry)
    this.#stopFollowing()
    // Most changes at the end of a call lead nobody astray, and its last words are wanted.
    this.#release()
    this.#handOverAll()
    for (const { source } of this.#sides) source.close()
  }

  /** A whole frame, and both sides at once: each piece costs the app time. */
  #handOver(): void {
    if (
      this.#sides.some(
        ({ source }) => source.heldSince === null && source.waitingMs >= FRAME_DURATION_MS
      )
    ) {
      this.#handOverAll()
    }
  }

  #handOverAll(): void {
    const records = this.#sides.flatMap(({ source }) => source.take() ?? [])
    if (records.length === 0) return
    this.#hasGivenSign = true
    if (process.stdout.writableLength > MAX_WAITING_BYTES) return
    process.stdout.write(encodeAudioRecords(records))
  }

  /** Sees to it that each side hears what it should. */
  async #check(): Promise<void> {
    this.#hasChanged = true
    // Nothing of the others may pass for the user's words, not even a syllable, or the other way round.
    for (const { source } of this.#sides) source.heldSince ??= 0
    if (this.#isChecking) return
    this.#isChecking = true
    try {
      while (this.#hasChanged) {
        this.#hasChanged = false
        const startedAt = monotonicNow()
        const [server, outputs] = await Promise.all([readSoundServer(), listSourceOutputs()])
        for (const side of this.#sides) await this.#direct(side, server, outputs)
        // Changes may go on for long, as while somebody moves a slider.
        for (const { source } of this.#sides) source.heldSince = startedAt - NOTICE_MS
        this.#handOverAll()
      }
    } catch {
      // The sound server is gone, and what it gave last was still right. Or nobody can tell what is heard.
      this.#checkLater()
    } finally {
      this.#isChecking = false
      this.#release()
    }
  }

  #release(): void {
    for (const { source } of this.#sides) source.heldSince = null
  }

  #checkLater(): void {
    clearTimeout(this.#retry)
    this.#retry = setTimeout(() => void this.#check(), RETRY_DELAY_MS)
  }

  async #direct(side: Side, server: SoundServer, outputs: readonly SourceOutput[]): Promise<void> {
    // Nobody listens again because a change was just being looked into.
    if (this.#isOver) return
    const { source } = side
    const chosen = side.choose(server)
    if (source.stream === "mic") this.#tellMicrophone(chosen)
    if (chosen?.name !== side.wanted) side.attempts = 0
    side.wanted = chosen?.name ?? null
    if (!chosen) {
      // Nobody listens to the wrong source, and the right one opens anew.
      source.isMuted = true
      source.close()
      return
    }
    if (source.processId === null) {
      source.open(chosen.name)
      return
    }
    const output = outputs.find((candidate) => readProcessId(candidate) === source.processId)
    // It is just connecting. The server tells when it has.
    if (!output) return
    const heard = server.sources.find(({ index }) => index === output.source)
    const isAstray = heard !== undefined && (heard.monitorOf === null) !== (source.stream === "mic")
    source.isMuted = isAstray
    if (heard?.name === chosen.name) {
      side.attempts = 0
      return
    }
    // Somebody else has decided where it listens.
    if (side.attempts === MAX_ATTEMPTS) return
    side.attempts += 1
    const isMoved =
      !isAstray && side.attempts === 1 && (await moveOutput(output.index, chosen.name))
    if (!isMoved) source.open(chosen.name)
    this.#hasChanged = true
  }

  #tellMicrophone(chosen: Source | null): void {
    const name = chosen?.description ?? null
    if (name === this.#micName) return
    this.#micName = name
    this.#tell({ type: "device", ...(name === null ? {} : { device: name }) })
  }
}

const moveOutput = (index: number, sourceName: string): Promise<boolean> =>
  pactl("move-source-output", String(index), sourceName).then(
    () => true,
    () => false
  )
