const lookEveryMs = 400

/** Nothing tells that a window moves. Its page looks, since that wakes no other process. */
export function watchMoves(onMove: () => void): void {
  let [x, y] = [screenX, screenY]
  setInterval(() => {
    if (screenX === x && screenY === y) return
    ;[x, y] = [screenX, screenY]
    onMove()
  }, lookEveryMs)
}
