import type { Files } from "#desktop-shell"

/** So many other programs take the microphone in one run of the app at most. */
const MAX_APP_ICONS = 100
const ICON_SIZE_PX = 64

/** Icons of other programs, for questions that are about them. Each is read once, in the background. */
export interface AppIcons {
  /** By the program's path; null while the icon is being read. */
  readonly iconsByPath: ReadonlyMap<string, string | null>
  /** Does nothing without a path. */
  readonly loadAppIcon: (path: string | null) => void
}

export function makeAppIcons(
  { readProgramIcon }: Pick<Files, "readProgramIcon">,
  platform: NodeJS.Platform
): AppIcons {
  const iconsByPath = new Map<string, string | null>()

  async function readIcon(path: string): Promise<string | null> {
    const isProgram =
      (platform === "darwin" && isMacAppPath(path)) ||
      (platform === "win32" && isWindowsProgramPath(path))
    return isProgram ? readProgramIcon(path, ICON_SIZE_PX) : null
  }

  async function load(path: string): Promise<void> {
    iconsByPath.set(path, null)
    const icon = await readIcon(path).catch(() => null)
    if (icon === null) iconsByPath.delete(path)
    else iconsByPath.set(path, icon)
  }

  const loadAppIcon = (path: string | null): void => {
    if (path === null || iconsByPath.has(path) || iconsByPath.size >= MAX_APP_ICONS) return
    void load(path)
  }

  return { iconsByPath, loadAppIcon }
}

const isMacAppPath = (path: string): boolean => /^\/.*\.app\/?$/.test(path)

const isWindowsProgramPath = (path: string): boolean => /^[a-z]:[\\/].*\.exe$/i.test(path)
