/**
 * Draws a picture as SVG text that depends on nothing but its name and size. The name seeds a row
 * of numbers, from which colours, measures, gaps and the place of the lamp are taken in turn. One
 * draw more or less therefore changes whatever is drawn after it.
 */
const walls = ["#d9cfc0", "#c9d0cc", "#e0d3b8", "#cfc6c9", "#b9c4c9"]
const woods = ["#8a6a4a", "#a07c52", "#6f5640"]
const rinds = ["#e8b75a", "#d98f3f", "#f0d9a0", "#c9703a", "#efe3c4"]

/** Shelves full of cheese under one lamp. */
export function drawRipeningRoom(name: string, width: number, height: number): string {
  const next = numbersFrom(name)
  const pick = (colours: readonly string[]): string => colours[next(colours.length)]!
  const [wall, wood] = [pick(walls), pick(woods)]
  const unit = 60 + next(30)
  const shelves: string[] = []
  // With a unit of 60 the boards lie at 144, 240 and so on; a picture 120 high has none.
  for (let y = 2.4 * unit; y < height; y += 1.6 * unit) {
    for (let x = unit * 0.7; x < width - unit * 0.4; x += 1.25 * unit) {
      if (next(9) === 0) continue
      const size = unit * (0.75 + next(25) / 100)
      // The top is its own height above y, so the cheese stands on the board.
      shelves.push(
        `<rect x="${Math.round(x - size / 2)}" y="${Math.round(y - size * 0.55)}" width="${Math.round(size)}" height="${Math.round(size * 0.55)}" rx="${Math.round(size * 0.14)}" fill="${pick(rinds)}"/>`
      )
    }
    shelves.push(
      `<rect y="${Math.round(y)}" width="${width}" height="${Math.round(unit / 7)}" fill="${wood}"/>`
    )
  }
  const lamp = Math.round(width * (0.25 + next(50) / 100))
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">
<defs><radialGradient id="light" gradientUnits="userSpaceOnUse" cx="${lamp}" cy="${unit}" r="${Math.max(width, height) * 0.8}"><stop stop-color="#fff6d8" stop-opacity=".4"/><stop offset="1" stop-color="#1c1712" stop-opacity=".45"/></radialGradient></defs>
<rect width="100%" height="100%" fill="${wall}"/>
${shelves.join("\n")}
<rect width="100%" height="100%" fill="url(#light)"/>
<path d="M${lamp} 0v${unit * 0.7}" stroke="#2a241d" stroke-width="4"/><circle cx="${lamp}" cy="${unit * 0.85}" r="${unit * 0.22}" fill="#fffbe9"/>
</svg>`
}

/** The same numbers for the same name, each below the given one. */
function numbersFrom(name: string): (below: number) => number {
  // For "a" the seed is 7 * 31 + 97 = 314.
  let state = 7
  for (const letter of name) state = (state * 31 + letter.codePointAt(0)!) % 2_147_483_647
  return (below) => {
    // The product stays below 2 ** 53, so it is exact.
    state = (state * 48_271) % 2_147_483_647
    return state % below
  }
}
