/*
 * Chooses the picture for a system: a scene of stickers for Linux, a drawn window for the others.
 * The pictures are decoration and hidden from screen readers, so whatever they stand for has to be
 * said in text beside them.
 */
import type { DesktopDownloadPlatform } from "./getBrowserDesktopDownloadPlatform.ts"
import { LinuxHeroSticker, SCENE, type LinuxHeroStickerEntry } from "./LinuxHeroSticker.tsx"
import cat from "./stickers/cat.svg"
import folder from "./stickers/folder.svg"
import keycap from "./stickers/keycap.svg"
import penguin from "./stickers/penguin.svg"
import terminal from "./stickers/terminal.svg"
import { MacHeroArt, WindowsHeroArt } from "./WindowArt.tsx"

export interface OskaDesktopHeroProps {
  readonly platform: DesktopDownloadPlatform | null
}

/** The picture of the desktop app's announcement. */
export function OskaDesktopHero({ platform }: OskaDesktopHeroProps) {
  if (platform === "linux") return <OskaDesktopLinuxHero />
  // Null, for a system that is not known, gets the Mac's window as well.
  return <div aria-hidden>{platform === "windows" ? <WindowsHeroArt /> : <MacHeroArt />}</div>
}

/**
 * Positions are in units of the 400 by 176 scene. Each delay is 80 ms after the one before, so the
 * order of the list is also the order in time. The mascots have their origin at the middle of the
 * lower edge, the others at their centre. Penguin and cat overlap: one reaches to 222, the other
 * starts at 206.
 */
const stickers: readonly LinuxHeroStickerEntry[] = [
  { image: terminal, x: 38, y: 34, width: 96, delayMs: 0, transformOrigin: "50% 50%" },
  { image: folder, x: 272, y: 28, width: 88, delayMs: 80, transformOrigin: "50% 50%" },
  { image: keycap, x: 318, y: 100, width: 48, delayMs: 160, transformOrigin: "50% 50%" },
  {
    image: penguin,
    isMascot: true,
    x: 122,
    y: 44,
    width: 100,
    delayMs: 240,
    transformOrigin: "50% 100%"
  },
  {
    image: cat,
    isMascot: true,
    x: 206,
    y: 68,
    width: 80,
    delayMs: 320,
    transformOrigin: "50% 100%"
  }
]

/**
 * The box keeps the ratio of the scene. Otherwise the percentages for left and top would scale
 * differently and the stickers would drift apart.
 */
function OskaDesktopLinuxHero() {
  return (
    <div
      aria-hidden
      className="relative overflow-hidden rounded-card-md bg-desk"
      style={{ aspectRatio: `${SCENE.width} / ${SCENE.height}` }}
    >
      {stickers.map((sticker) => (
        <LinuxHeroSticker key={sticker.image} sticker={sticker} />
      ))}
    </div>
  )
}
