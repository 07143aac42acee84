/** So many other programs take the microphone in one run of the app at most. */
const MAX_APP_ICONS = 100
const ICON_SIZE_PX = 64

/** How a system gives a program's icon, as a data URL; null for one without. */
export interface IconReaders {
  /** A picture of whatever is at a path, that high and wide at most. */
  readonly readThumbnail: (path: string, sizePx: number) => Promise<string | null>
  /** The icon that the system's own lists of files show. */
  readonly readFileIcon: (path: string) => Promise<string | null>
}

/** Icons of other programs, for questions that are about them. Each is read once, in the background. */
export function makeAppIcons(
  { readThumbnail, readFileIcon }: IconReaders,
  platform: NodeJS.Platform
) {
  /** By the program's path; null while the icon is being read. */
  const iconsByPath = new Map<string, string | null>()

  async function readIcon(path: string): Promise<string | null> {
    if (platform === "darwin" && isMacAppPath(path)) return readThumbnail(path, ICON_SIZE_PX)
    return platform === "win32" && isWindowsProgramPath(path) ? readFileIcon(path) : null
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

  return { iconsByPath: iconsByPath as ReadonlyMap<string, string | null>, loadAppIcon }
}

const isMacAppPath = (path: string): boolean => /^\/.*\.app\/?$/.test(path)

const isWindowsProgramPath = (path: string): boolean => /^[a-z]:[\\/].*\.exe$/i.test(path)
