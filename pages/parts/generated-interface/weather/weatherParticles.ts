/*
 * Computes the styles of all weather particles once, when the module loads. Multiplying the index
 * and taking a remainder scatters places and times while keeping them in fixed bounds. Lightning
 * is listed by hand instead.
 */
import type { CSSProperties } from "react"

const RAINDROP_COUNT = 36
const STORM_RAINDROP_COUNT = 44
const SNOWFLAKE_COUNT = 32
const GUST_COUNT = 14

export type Particle = Readonly<CSSProperties>

// Placed by their number, without chance: a card looks the same each time it is drawn.

export const raindrops = make(RAINDROP_COUNT, (i) => ({
  left: `${(37 * i + 13) % 100}%`,
  top: -24 - ((29 * i) % 360),
  width: 2,
  height: 14,
  ...timing(1.2 + ((7 * i) % 10) / 10, ((13 * i) % 20) / 10)
}))

/**
 * Drop 1 gets left 30%, top -47, a cycle of about 1.17s and a delay of 1.1s.
 */
export const stormDrops = make(STORM_RAINDROP_COUNT, (i) => ({
  left: `${(23 * i + 7) % 100}%`,
  top: -28 - ((19 * i) % 420),
  width: 2,
  height: 20,
  ...timing(0.75 + ((5 * i) % 9) / 12, ((11 * i) % 18) / 10)
}))

export const snowflakes = make(SNOWFLAKE_COUNT, (i) => {
  // Sizes run from 4.5 to 7 in half steps.
  const size = 4.5 + ((5 * i) % 6) / 2
  return {
    left: `${(37 * i + 13) % 100}%`,
    top: -16 - ((31 * i) % 380),
    width: size,
    height: size,
    // Already on its way when the card appears.
    ...timing(5.5 + ((11 * i) % 12) / 2.5, -((17 * i) % 40) / 10)
  }
})

export const gusts = make(GUST_COUNT, (i) => ({
  left: -120,
  top: 18 + ((37 * i) % 450),
  width: 62 + ((17 * i) % 96),
  height: i % 4 === 0 ? 2 : 1.5,
  ...timing(3.4 + ((11 * i) % 10) / 3, ((17 * i) % 32) / 6)
}))

/**
 * The cycles are equal, so the flashes keep their order and distance in every round.
 */
const LIGHTNING_FLASHES = [
  { left: 22, top: -40, width: 220, cycle: 6.5, delay: 0.8 },
  { left: 68, top: -60, width: 280, cycle: 6.5, delay: 3.1 },
  { left: 45, top: -50, width: 180, cycle: 6.5, delay: 4.9 }
]

export const flashes = make(LIGHTNING_FLASHES.length, (i) => {
  const { left, top, width, cycle, delay } = LIGHTNING_FLASHES[i]!
  return { left: `${left}%`, top, width, height: width * 0.7, ...timing(cycle, delay) }
})

/**
 * This has to stay a hoisted function, as the lists above call it while the module is still
 * loading.
 */
function make(count: number, place: (index: number) => Particle): readonly Particle[] {
  return Array.from({ length: count }, (_, index) => place(index))
}

function timing(cycle: number, delay: number): Particle {
  return { animationDuration: `${cycle}s`, animationDelay: `${delay}s` }
}
