import { hashText } from "#shared/helpers/values/hashText.ts"
import type { ChonkState } from "../states/chonkState.ts"
import { ATLAS_COLUMNS, ATLAS_ROWS, avatarAtlas } from "./atlas.ts"
import { KIVET_AVATAR_MOTION, KIVET_AVATAR_STATES, type Motion } from "./composeKivetAvatar.ts"

export const HOP_CLASS_NAME = "chonk-hop"
export const STRIP_CLASS_NAME = "chonk-strip"
export const TILE_CLASS_NAME = "chonk-tile"
/** Whoever only passes by wakes nobody. */
const HOVER_INTENT_MS = 80

const raised = (steps: number): string => `translate:0 ${steps * -6.25}%`

/** Whoever is pointed at hops. */
export function hoverStyleSheet(): string {
  const hop = `${HOP_CLASS_NAME} 360ms step-end`
  const raise = `.${HOP_CLASS_NAME}:focus-visible,:focus-visible .${HOP_CLASS_NAME}`
  const point = `.${HOP_CLASS_NAME}:hover,[data-chonk-row]:hover .${HOP_CLASS_NAME}`
  return [
    `@keyframes ${HOP_CLASS_NAME}{0%{${raised(1)}}25%{${raised(2)}}50%{${raised(1)}}75%,100%{${raised(0)}}}`,
    `@media (prefers-reduced-motion:no-preference){${raise}{animation:${hop}}}`,
    `@media (hover:hover) and (prefers-reduced-motion:no-preference){${point}{animation:${hop} ${HOVER_INTENT_MS}ms}}`,
    `@media (prefers-reduced-motion:reduce){${raise}{${raised(1)}}}`,
    `@media (hover:hover) and (prefers-reduced-motion:reduce){${point}{${raised(1)}}}`
  ].join("")
}

export const keyframesName = (state: ChonkState): string => `chonk-${state}`

const totalOf = ({ frames }: Motion): number =>
  frames.reduce((sum, { durationMs }) => sum + durationMs, 0)

/** The frames stand side by side, each as wide as the avatar, and the strip is shifted from one to the next. */
export function stripKeyframes(state: ChonkState, motion: Motion): string {
  const total = totalOf(motion)
  let before = 0
  const stops = motion.frames.map(({ durationMs }, place) => {
    const percent = Number(((before / total) * 100).toFixed(3))
    before += durationMs
    return `${percent}%{translate:-${place}em}`
  })
  const last = motion.frames.length - 1
  return `@keyframes ${keyframesName(state)}{${stops.join("")}100%{translate:-${last}em}}`
}

export function motionStyleSheet(motions: Readonly<Record<ChonkState, Motion>>): string {
  const moving = KIVET_AVATAR_STATES.filter((state) => motions[state].frames.length > 1)
  return [
    ...moving.map((state) => stripKeyframes(state, motions[state])),
    `.${STRIP_CLASS_NAME}{animation-timing-function:step-end}`,
    `@media (prefers-reduced-motion:reduce){.${STRIP_CLASS_NAME}{animation:none!important}}`
  ].join("")
}

/** Bots in one list don't move in step. */
export function stripAnimation(botId: string, state: ChonkState, motion: Motion) {
  const total = totalOf(motion)
  return {
    animationName: keyframesName(state),
    animationDuration: `${total}ms`,
    animationFillMode: "forwards",
    animationIterationCount: motion.loop ? "infinite" : "1",
    animationDelay: motion.loop ? `-${hashText(botId) % total}ms` : "0ms"
  } as const
}

/** The atlas is long as an address: in the style of each face, the page would read it again for every one. */
const tileStyleSheet = (): string =>
  `.${TILE_CLASS_NAME}{background-image:url(${avatarAtlas()});background-size:${ATLAS_COLUMNS}em ${ATLAS_ROWS}em;image-rendering:pixelated}`

let areAdopted = false

/** Once for all avatars of the page. */
export function adoptAvatarStyles(): void {
  if (areAdopted) return
  areAdopted = true
  const sheet = new CSSStyleSheet()
  sheet.replaceSync(hoverStyleSheet() + motionStyleSheet(KIVET_AVATAR_MOTION) + tileStyleSheet())
  document.adoptedStyleSheets.push(sheet)
}
