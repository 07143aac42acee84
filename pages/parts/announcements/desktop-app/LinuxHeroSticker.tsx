/*
 * Places one picture in a scene by turning its units into percentages of the scene's width and
 * height, so that it keeps its place at any size. Delay and origin go to the stylesheet as custom
 * properties.
 */
import type { CSSProperties } from "react"
import { cn } from "../../../base/design-system/index.ts"
import "./linuxHero.css"

/** In units of the scene, which scales with its place. */
export const SCENE = { width: 400, height: 176 }

export interface LinuxHeroStickerEntry {
  /** The picture's address. */
  readonly image: string
  readonly isMascot?: boolean
  readonly x: number
  readonly y: number
  readonly width: number
  readonly delayMs: number
  readonly transformOrigin: string
}

export function LinuxHeroSticker({ sticker }: { readonly sticker: LinuxHeroStickerEntry }) {
  const { image, isMascot, x, y, width, delayMs, transformOrigin } = sticker
  // At x 38 and width 96 of 400, a picture starts at 9.5% and is 24% wide. No height is set here.
  // The cast is needed because `CSSProperties` knows no custom properties.
  const style = {
    left: percent(x, SCENE.width),
    top: percent(y, SCENE.height),
    width: percent(width, SCENE.width),
    "--sticker-delay": `${delayMs}ms`,
    "--sticker-origin": transformOrigin
  } as CSSProperties
  return (
    <img
      src={image}
      alt=""
      draggable={false}
      className={cn("linux-hero-sticker", isMascot && "linux-hero-mascot")}
      style={style}
    />
  )
}

const percent = (length: number, whole: number): string => `${(100 * length) / whole}%`
