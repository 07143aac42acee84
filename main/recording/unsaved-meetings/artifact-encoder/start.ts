import {
  DESKTOP_AUDIO_CHANNELS,
  type DesktopAudioChannel
} from "#shared/records/meetings/audioChannels.ts"
// The door of the shell would bring a whole browser's worth of modules along.
import { parentPort } from "../../../../desktop-shell/helpers/parentPort.ts"
import { ArtifactWriter } from "./ArtifactWriter.ts"
import { describeRecordingArtifactError } from "./describeRecordingArtifactError.ts"
import type { ArtifactFile, FinalizedFile, FromEncoder, ToEncoder } from "./messages.ts"
import { OpusLibrary } from "./OpusLibrary.ts"

interface Encoder {
  readonly writer: ArtifactWriter
  /** What the app was told last. */
  toldPackets: number
  retry?: NodeJS.Timeout
}

/** A full disk may have room again while nobody speaks. */
const RETRY_DELAY_MS = 3000

const encoders = new Map<DesktopAudioChannel, Encoder>()
const port = parentPort()

// At the end of a session every process is told to go. This one goes with the app, which still has something to say.
process.on("SIGTERM", () => {})
process.on("SIGINT", () => {})
process.on("SIGHUP", () => {})
// The app may have died: what is here still belongs to the meeting.
process.on("exit", () => void DESKTOP_AUDIO_CHANNELS.flatMap(finalize))
port.on("message", (message) => handle(message as ToEncoder))

const tell = (answer: FromEncoder): void => port.post(answer)

function handle(message: ToEncoder): void {
  switch (message.type) {
    case "open": {
      const library = new OpusLibrary(message.libraryPath)
      for (const file of message.files) open(library, file)
      tell({ type: "opened" })
      break
    }
    case "frames":
      attempt(message.channel, (encoder) => {
        encoder.writer.write(message.first, message.pcm)
        tellProgress(message.channel, encoder)
      })
      break
    case "sync":
      for (const channel of DESKTOP_AUDIO_CHANNELS) attempt(channel, ({ writer }) => writer.sync())
      tell({ type: "synced", id: message.id })
      break
    case "finalize":
      tell({ type: "finalized", files: DESKTOP_AUDIO_CHANNELS.flatMap(finalize) })
      break
    case "leave":
      process.exit()
      break
    default:
      message satisfies never
  }
}

function open(library: OpusLibrary, { channel, filePath }: ArtifactFile): void {
  try {
    const encoder = { writer: new ArtifactWriter(library, filePath), toldPackets: -1 }
    encoders.set(channel, encoder)
    tellWritten(channel, encoder)
  } catch (error) {
    reportError(channel, error)
  }
}

function finalize(channel: DesktopAudioChannel): readonly FinalizedFile[] {
  const encoder = encoders.get(channel)
  encoders.delete(channel)
  const sound = finalizeEncoder({
    encoder: encoder?.writer,
    reportError: (error) => reportError(channel, error)
  })
  return sound ? [{ channel, ...sound }] : []
}

/** Null where there is no file, or none that could be finished. */
function finalizeEncoder({
  encoder,
  reportError
}: {
  readonly encoder: ArtifactWriter | undefined
  readonly reportError: (error: unknown) => void
}) {
  if (!encoder) return null
  try {
    return encoder.finalize()
  } catch (error) {
    reportError(error)
    return null
  } finally {
    encoder.close()
  }
}

/** A side that fails once is given up: the other one goes on. */
function attempt(channel: DesktopAudioChannel, act: (encoder: Encoder) => void): void {
  const encoder = encoders.get(channel)
  if (!encoder) return
  try {
    act(encoder)
  } catch (error) {
    encoders.delete(channel)
    encoder.writer.close()
    reportError(channel, error)
  }
}

function tellProgress(channel: DesktopAudioChannel, encoder: Encoder): void {
  tellWritten(channel, encoder)
  clearTimeout(encoder.retry)
  if (!encoder.writer.isHeldUp) return
  tell({ type: "held_up", channel })
  encoder.retry = setTimeout(() => {
    // It may be another one by then.
    attempt(channel, (current) => {
      current.writer.writePages()
      tellProgress(channel, current)
    })
  }, RETRY_DELAY_MS)
}

function tellWritten(channel: DesktopAudioChannel, encoder: Encoder): void {
  const { writtenPackets } = encoder.writer
  if (writtenPackets === encoder.toldPackets) return
  encoder.toldPackets = writtenPackets
  tell({ type: "written", channel, nextPacket: writtenPackets })
}

const reportError = (channel: DesktopAudioChannel, error: unknown): void =>
  tell({ type: "failed", channel, error: describeRecordingArtifactError(error) })
