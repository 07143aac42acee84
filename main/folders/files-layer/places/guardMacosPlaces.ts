import { opendir } from "node:fs/promises"
import { LOCAL_MOUNT_PATH } from "#shared/desktop/files-layer/MountedRoot.ts"
import { diskError, type LocalMountFs, readErrorCode } from "../../disk-access/index.ts"
import { withoutDataVolume } from "../../folder-rules/index.ts"
import { toLocalMountPath, toSegments } from "../../mount-paths/index.ts"
import { limitConcurrency } from "../limits/limitConcurrency.ts"
import { type MacosAnswer, readMacosCall, waitForAnswer } from "./macosCalls.ts"
import { isWithin, PLACE_KINDS, type PlaceKind, type PlaceKinds } from "./placeKinds.ts"

/** "entry" looks at an entry in its folder, "content" at what it holds. */
type Reach = "entry" | "content"

export interface MacosPlace {
  readonly kind: PlaceKind
  /** Of the disk: the folder about which macOS asks. */
  readonly folder: string
}

/** How many names below the home lead to a place. */
const HOME_PLACE_DEPTHS: Partial<Readonly<Record<PlaceKind, number>>> = {
  [PLACE_KINDS.desktop]: 1,
  [PLACE_KINDS.documents]: 1,
  [PLACE_KINDS.downloads]: 1,
  [PLACE_KINDS.iCloudDrive]: 2,
  [PLACE_KINDS.cloudStorage]: 2
}

/** The place about which macOS asks before anybody gets so far. Null where it never does. */
export function findMacosPlace({
  diskPath,
  reach,
  homeFolder,
  placeKinds
}: {
  readonly diskPath: string
  readonly reach: Reach
  readonly homeFolder: string
  readonly placeKinds: PlaceKinds
}): MacosPlace | null {
  const names = withoutDataVolume(toSegments(diskPath))
  const kind = placeKinds.kindOf(names)
  const depth = readDepth()
  if (depth === undefined) return null
  // The place itself may be seen by everybody. What it holds may not.
  const isInside = names.length > depth || (names.length === depth && reach === "content")
  return isInside ? { kind, folder: `/${names.slice(0, depth).join("/")}` } : null

  function readDepth(): number | undefined {
    if (kind === PLACE_KINDS.externalVolume) return 2
    if (kind === PLACE_KINDS.networkVolume) {
      return placeKinds.networkMounts().find((mount) => isWithin(names, mount))?.length
    }
    const belowHome = HOME_PLACE_DEPTHS[kind]
    return belowHome && toSegments(homeFolder).length + belowHome
  }
}

/** Each open prompt holds one of the few threads that work on files. */
const MAX_OPEN_PROMPTS = 2

export interface MacosGate {
  readonly homeFolder: string
  readonly placeKinds: PlaceKinds
  /** Comes back when the user has answered. */
  readonly enterPlace?: (folder: string) => Promise<MacosAnswer>
}

/** The files as before, but whoever meets a prompt of macOS waits for it no longer than their call may. */
export function guardMacosPlaces(
  files: LocalMountFs,
  { homeFolder, placeKinds, enterPlace = listPlace }: MacosGate
): LocalMountFs {
  const answers = new Map<string, Promise<MacosAnswer>>()
  const oneOfFew = limitConcurrency(MAX_OPEN_PROMPTS)

  function ask(folder: string): Promise<MacosAnswer> {
    const asked = answers.get(folder) ?? oneOfFew(() => enterPlace(folder))
    answers.set(folder, asked)
    const forget = () => answers.delete(folder)
    // The user may think better of it, in the system's settings.
    asked.then((answer) => answer === "refused" && forget(), forget)
    return asked
  }

  async function enter(folderPath: string, reach: Reach): Promise<void> {
    const call = readMacosCall()
    const diskPath = files.folder.toDisk(folderPath)
    call?.record.placeKinds.add(placeKinds.kindOf(toSegments(diskPath)))
    const place = findMacosPlace({ diskPath, reach, homeFolder, placeKinds })
    if (place === null) return
    const answer = await waitForAnswer(ask(place.folder), call)
    if (answer === "allowed") {
      if (call) call.record.macosAnswers[place.kind] ??= answer
      return
    }
    const shown = toLocalMountPath(place.folder, files.folder.diskRoot) ?? LOCAL_MOUNT_PATH
    if (answer === null) {
      if (call) call.record.stoppedOn ??= { place: shown }
      throw diskError("EPERM", "macOS is asking the user first, open", folderPath)
    }
    if (call) call.record.macosAnswers[place.kind] = answer
    call?.record.refused.add(shown)
    throw diskError("EPERM", "macOS doesn't let Oska in, open", folderPath)
  }

  const guarded =
    <Rest extends readonly unknown[], Value>(
      reach: Reach,
      use: (folderPath: string, ...rest: Rest) => Promise<Value>
    ) =>
    async (folderPath: string, ...rest: Rest): Promise<Value> => {
      await enter(folderPath, reach)
      return use(folderPath, ...rest)
    }

  return {
    ...files,
    lstat: guarded("entry", files.lstat),
    realPath: guarded("entry", files.realPath),
    readLink: guarded("entry", files.readLink),
    list: guarded("content", files.list),
    openFile: guarded("content", files.openFile),
    readFile: guarded("content", files.readFile),
    checkChange: guarded("entry", files.checkChange)
  }
}

/** The first look into a place is what macOS asks about. */
async function listPlace(folder: string): Promise<MacosAnswer> {
  try {
    const entries = await opendir(folder)
    await entries.close()
    return "allowed"
  } catch (error) {
    const code = readErrorCode(error)
    return code === "EPERM" || code === "EACCES" ? "refused" : "allowed"
  }
}
