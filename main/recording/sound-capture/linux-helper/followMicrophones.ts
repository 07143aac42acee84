import type { MicApp, MicrophoneReport } from "#shared/desktop/recording/audioHelper.ts"
import { isDescendant } from "./isDescendant.ts"
import { followSoundServer } from "./pactl.ts"
import { listMicrophones, readSoundServer, type Source } from "./soundServer.ts"
import { listSourceOutputs, readProcessId, type SourceOutput } from "./sourceOutputs.ts"

const RELEVANT_CHANGE = /on (server|source-output|source) /
/** Changes come in swarms, one for each step of a volume slider. */
const SETTLING_MS = 100

/** Tells which programs listen to which microphones: at once, and whenever that has changed. */
export function followMicrophones(
  appProcessId: number,
  tell: (report: MicrophoneReport) => void
): void {
  let told = ""
  let timer: NodeJS.Timeout | undefined
  const read = async (): Promise<void> => {
    timer = undefined
    const [server, outputs] = await Promise.all([readSoundServer(), listSourceOutputs()])
    const microphones = listMicrophones(server)
    const report = {
      apps: listMicApps(outputs, microphones, (id) => isDescendant(id, appProcessId)),
      microphones: microphones.map(({ description }) => description)
    }
    const text = JSON.stringify(report)
    if (text === told) return
    told = text
    tell(report)
  }
  const readSoon = (): void => {
    // Without a server nobody listens. It tells when it is back.
    timer ??= setTimeout(() => void read().catch(() => {}), SETTLING_MS)
  }
  followSoundServer((event) => {
    if (event === null || RELEVANT_CHANGE.test(event)) readSoon()
  })
  readSoon()
}

/** Other programs than the app's own, each once. */
export function listMicApps(
  outputs: readonly SourceOutput[],
  microphones: readonly Source[],
  isOwn: (processId: number) => boolean
): readonly MicApp[] {
  const apps = new Map<string, MicApp & { readonly inputDevices: readonly string[] }>()
  for (const output of outputs) {
    const microphone = microphones.find(({ index }) => index === output.source)
    const processId = readProcessId(output)
    if (!microphone || processId === null || output.corked || isMeter(output)) continue
    if (isOwn(processId)) continue
    const { properties } = output
    const identifier =
      properties["pipewire.access.portal.app_id"] ??
      properties["application.process.binary"] ??
      properties["application.id"]
    const name = properties["application.name"]
    const key = identifier ?? name ?? String(processId)
    const inputDevices = [...(apps.get(key)?.inputDevices ?? []), microphone.description]
    apps.set(key, {
      ...(identifier === undefined ? {} : { identifier }),
      ...(name === undefined ? {} : { name }),
      inputDevices: [...new Set(inputDevices)]
    })
  }
  return [...apps.values()]
}

/** Volume controls draw how loud a microphone is, and hear no word of it. */
const isMeter = ({ resample_method, properties }: SourceOutput): boolean =>
  resample_method === "peaks" ||
  properties["resample.peaks"] === "true" ||
  properties["media.name"] === "Peak detect"
