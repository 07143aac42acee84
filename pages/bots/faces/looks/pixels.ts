/**
 * Bots are drawn here, sixteen pixels high: "o" is the outline, "f" the fill, "d" the shade below, "l" the light.
 * Still faces, the pictures of states and the live portrait are made of these rows.
 */
const rows = (picture: string): readonly string[] => picture.trim().split("\n")

/**
 * `rows` trims the text before it splits it, so the line break after the opening backtick gives no
 * empty first row. The rows must stay unindented: trimming reaches only the two ends of the text,
 * and spaces before a row in the middle would push its pixels to the right. The top row is empty
 * in all coats but `tuft`, whose hair needs it. Letters name a paint and not a colour, so one
 * picture serves every colour way.
 */
export const COATS = {
  solid: rows(`
................
..ooo......ooo..
.offfo....offfo.
.offffooooffffo.
.offffffffffffo.
offffffffffffffo
offffffffffffffo
offffffffffffffo
offffffffffffffo
offffffffffffffo
offffffffffffffo
offffffffffffffo
offffffffffffffo
.oddddddddddddo.
.oddddo..oddddo.
..oooo....oooo..`),
  belly: rows(`
................
..ooo......ooo..
.offfo....offfo.
.offffooooffffo.
.offffffffffffo.
offffffffffffffo
offffffffffffffo
offffffffffffffo
offffffffffffffo
offffffffffffffo
offfffllllfffffo
offffllllllffffo
offffllllllffffo
.odddddlldddddo.
.oddddo..oddddo.
..oooo....oooo..`),
  hood: rows(`
................
..ooo......ooo..
.odddo....odddo.
.oddddooooddddo.
.oddddddddddddo.
oddffffffffffddo
odffffffffffffdo
odffffffffffffdo
odffffffffffffdo
odffffffffffffdo
odffffffffffffdo
oddffffffffffddo
odddffffffffdddo
.oddddddddddddo.
.oddddo..oddddo.
..oooo....oooo..`),
  stripes: rows(`
................
..ooo......ooo..
.offfo....offfo.
.offffooooffffo.
.offfddffddfffo.
offffddffddffffo
offffffffffffffo
offffffffffffffo
odddffffffffdddo
offffffffffffffo
odddffffffffdddo
offffffffffffffo
odddffffffffdddo
.oddddddddddddo.
.oddddo..oddddo.
..oooo....oooo..`),
  spots: rows(`
................
..ooo......ooo..
.offfo....offfo.
.offffooooffffo.
.offfffffffddfo.
offfffffffffddfo
oddffffffffffffo
oddffffffffffffo
offffffffffffffo
offffffffffffffo
offfffffffffddfo
offddfffffffdddo
offdddffffffffdo
.oddddddddddddo.
.oddddo..oddddo.
..oooo....oooo..`),
  tuft: rows(`
......oooo......
..ooo.offo.ooo..
.offfooffoofffo.
.offffoffoffffo.
.offffffffffffo.
offffffffffffffo
offffffffffffffo
offffffffffffffo
offffffffffffffo
offffffffffffffo
offffffffffffffo
offffffffffffffo
offffffffffffffo
.oddddddddddddo.
.oddddo..oddddo.
..oooo....oooo..`),
  round: rows(`
................
..ooo......ooo..
.offfo....offfo.
..offooooooffo..
..offffffffffo..
.offffffffffffo.
.offffffffffffo.
offffffffffffffo
offffffffffffffo
offffffffffffffo
offffffffffffffo
offffffffffffffo
.offffffffffffo.
..oddddddddddo..
...oddo..oddo...
....oo....oo....`),
  boots: rows(`
................
..ooo......ooo..
.odddo....odddo.
.offddooooddffo.
.offffffffffffo.
offffffffffffffo
offffffffffffffo
offffffffffffffo
offffffffffffffo
offffffffffffffo
offffffffffffffo
offffffffffffffo
odddffffffffdddo
.odddddffdddddo.
.oddddo..oddddo.
..oooo....oooo..`)
} as const satisfies Readonly<Record<string, readonly string[]>>

/** Over the coat. What stands empty shows it. */
export const ACCESSORIES = {
  none: [],
  scarf: rows(`
................
................
................
................
................
................
................
................
................
................
................
.oooooooooooooo.
ollllllllllllllo
.ooooooooolloo..
.........ollo...
..........oo....`),
  bow: rows(`
.oo.oo..........
ollollo.........
ollollo........
.oo.oo..........`)
} as const satisfies Readonly<Record<string, readonly string[]>>

/** From the sixth row on: "e" has the outline's colour, "w" is white. */
export const FACE_TOP = 5
/**
 * Counted from zero, row 1 of a picture falls on row 6 of the coat: the eyes of `calm`, in its
 * rows 1 and 2, cover rows 6 and 7. Pictures have five or six rows, so their height has to be read
 * from their length. AvatarModel sizes eyes and mouth with its own `faces` table under the same
 * eight names, so a new or altered expression needs care in both places.
 */
export const EXPRESSIONS = {
  calm: rows(`
................
....ee....ee....
....ee....ee....
................
.......ee.......`),
  busy: rows(`
................
...ee......ee...
................
....ee....ee....
....ee....ee....
.......ee.......`),
  asks: rows(`
................
...eee....eee...
...ewe....ewe...
...eee....eee...
.......ee.......
.......ee.......`),
  stuck: rows(`
................
...e.e....e.e...
....e......e....
...e.e....e.e...
................
......eeee......`),
  asleep: rows(`
................
................
...eee....eee...
................
.......ee.......`),
  glad: rows(`
................
....e......e....
...e.e....e.e...
................
......e..e......
.......ee.......`),
  curious: rows(`
................
....ee....ee....
....we....we....
................
......eee.......`),
  away: rows(`
................
................
...ee......ee...
................
......eeee......`)
} as const satisfies Readonly<Record<string, readonly string[]>>

/** What a state shows beside the head, at half the size. */
export interface StateIcon {
  /**
   * All icons below share one `left` and one `top`, so a change of state swaps the picture without
   * moving its corner.
   */
  readonly left: number
  /**
   * May be negative, as it is for all icons below.
   */
  readonly top: number
  /**
   * The number of rows differs: `done` has nine, `needs` eleven with the tail of its bubble.
   * Whoever reads them has to go by the length.
   */
  readonly rows: readonly string[]
}

/**
 * AvatarModel looks an icon up by the `badge` of a pose. `satisfies` checks the form of each entry
 * but keeps the keys as literal types, so a lookup by an unknown name doesn't compile. The icons
 * use only "o" and "f", which gives them the outline and the fill of a colour way.
 */
export const STATE_ICONS = {
  needs: {
    left: 1,
    top: -2,
    rows: rows(`
.ooooooo.
offfffffo
offfofffo
offfofffo
offfofffo
offfffffo
offfofffo
offfffffo
.ooooooo.
..ofo....
...o.....`)
  },
  blocked: {
    left: 1,
    top: -2,
    rows: rows(`
.ooooooo.
offfffffo
ofoofoofo
offoooffo
offfofffo
offoooffo
ofoofoofo
offfffffo
.ooooooo.`)
  },
  asleep: {
    left: 1,
    top: -2,
    rows: rows(`
.ooooooo.
offfffffo
ofooooofo
offffoffo
offfofffo
offoffffo
ofooooofo
offfffffo
.ooooooo.`)
  },
  done: {
    left: 1,
    top: -2,
    rows: rows(`
.ooooooo.
offfffffo
offfffofo
offffoofo
ofofooffo
ofooofffo
offoffffo
offfffffo
.ooooooo.`)
  },
  draft: {
    left: 1,
    top: -2,
    rows: rows(`
.ooooooo.
offfffffo
offfffffo
ofofofofo
offfffffo
offfffffo
.ooooooo.
..ofo....
...o.....`)
  }
} as const satisfies Readonly<Record<string, StateIcon>>
