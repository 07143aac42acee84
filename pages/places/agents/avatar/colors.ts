import type { WeightedColor } from "./randomColor.ts"

// An agent is known by its picture, so that it has the same colours in the light and in the dark.

/** Grounds. All cells are easily told from each of them. */
export const PIXEL_AVATAR_BACKGROUND_COLORS = [
  "#ffc1bc",
  "#fdc5a8",
  "#ffdc85",
  "#d3d7ae",
  "#b9dfba",
  "#abe0d6",
  "#a9dcf3",
  "#b7d5ff",
  "#d7cbf6",
  "#f9c1d4"
] as const

/** What cells can be coloured with: mostly one colour, and a few others that go with it. */
export const ColorScheme = {
  Spruce: [
    ["#00594f", 6],
    ["#007568", 3],
    ["#a93839", 1]
  ],
  Harbour: [
    ["#1f4b84", 6],
    ["#006f91", 3],
    ["#a14600", 1]
  ],
  Brick: [
    ["#882e2e", 6],
    ["#a14600", 3],
    ["#2b64ae", 1]
  ],
  Heather: [
    ["#543f7b", 6],
    ["#874c82", 3],
    ["#007568", 1]
  ],
  Moss: [
    ["#4a4d0d", 6],
    ["#2d7637", 3],
    ["#9b4067", 1]
  ],
  Ink: [
    ["#2e2c28", 6],
    ["#68645c", 3],
    ["#a93839", 1]
  ]
} as const satisfies Record<string, readonly WeightedColor[]>
