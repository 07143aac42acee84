/** What stands behind the three numbers does not count. */
const RELEASE = /^v?(\d+)\.(\d+)\.(\d+)/

/** False for what is no version: nobody is locked out by a slip of the pen. */
export function isBelowMinimum(appVersion: string, minimumVersion: string): boolean {
  const app = RELEASE.exec(appVersion)?.slice(1).map(Number)
  const minimum = RELEASE.exec(minimumVersion)?.slice(1).map(Number)
  if (!app || !minimum) return false
  const first = app.findIndex((number, place) => number !== minimum[place])
  return first !== -1 && app[first]! < minimum[first]!
}
