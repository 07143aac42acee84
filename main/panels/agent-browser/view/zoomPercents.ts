/** As in other browsers. */
const percents = [30, 50, 67, 80, 90, 100, 110, 125, 150, 175, 200, 250, 300, 400, 500]
const ownSize = percents.indexOf(100)

/** 0 steps lead back to the page's own size. */
export function percentAfter(percent: number, steps: number): number {
  const place = steps === 0 ? ownSize : percents.indexOf(percent) + steps
  return percents[Math.min(percents.length - 1, Math.max(0, place))] ?? 100
}
