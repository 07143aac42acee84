import { pactl } from "./pactl.ts"

/** Something that can be listened to: a microphone, or what an output plays. */
export interface Source {
  readonly index: number
  readonly name: string
  /** By which people know it, and browsers too. */
  readonly description: string
  /** The output that it repeats. Null for a microphone. */
  readonly monitorOf: string | null
}

export interface SoundServer {
  readonly sources: readonly Source[]
  readonly defaultSource: string | null
  readonly defaultSink: string | null
}

export async function readSoundServer(): Promise<SoundServer> {
  // As JSON, names with letters beyond ASCII are missing.
  const [sources, info] = await Promise.all([pactl("list", "sources"), pactl("info")])
  return {
    sources: parseSources(sources),
    defaultSource: readField(info, "Default Source"),
    defaultSink: readField(info, "Default Sink")
  }
}

export function parseSources(text: string): readonly Source[] {
  return text.split(/^(?=Source #)/m).flatMap((part) => {
    const index = /^Source #(\d+)/.exec(part)?.[1]
    const name = readField(part, "Name")
    if (index === undefined || !name) return []
    const monitorOf = readField(part, "Monitor of Sink")
    return {
      index: Number(index),
      name,
      description: readField(part, "Description") ?? name,
      monitorOf: monitorOf === "n/a" ? null : monitorOf
    }
  })
}

export const listMicrophones = ({ sources }: SoundServer): readonly Source[] =>
  sources.filter(({ monitorOf }) => monitorOf === null)

/** The one that is asked for, or the system's own, or any: never what the speakers play. */
export function chooseMicrophone(server: SoundServer, name: string | null): Source | null {
  const microphones = listMicrophones(server)
  return (
    microphones.find(({ description }) => description === name) ??
    microphones.find((source) => source.name === server.defaultSource) ??
    microphones[0] ??
    null
  )
}

export const chooseMonitor = ({ sources, defaultSink }: SoundServer): Source | null =>
  sources.find(({ monitorOf }) => monitorOf !== null && monitorOf === defaultSink) ?? null

function readField(text: string, name: string): string | null {
  const start = new RegExp(`^\\s*${name}: `, "m").exec(text)
  if (!start) return null
  const from = start.index + start[0].length
  const end = text.indexOf("\n", from)
  return text.slice(from, end < 0 ? undefined : end).trim()
}
