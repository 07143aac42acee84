export const baseNameOf = (path: string): string => path.slice(path.lastIndexOf("/") + 1)

/** Empty for what lies at the top. */
export const parentPathOf = (path: string): string =>
  path.slice(0, Math.max(0, path.lastIndexOf("/")))

export const joinPath = (parentPath: string, name: string): string =>
  parentPath ? `${parentPath}/${name}` : name

export const isInside = (path: string, directoryPath: string): boolean =>
  path.startsWith(`${directoryPath}/`)

export const isWithin = (path: string, directoryPath: string): boolean =>
  path === directoryPath || isInside(path, directoryPath)

/** The directories on the way to a path, from the top. */
export function ancestorsOf(path: string): string[] {
  const ancestors: string[] = []
  for (let end = path.indexOf("/"); end !== -1; end = path.indexOf("/", end + 1)) {
    ancestors.push(path.slice(0, end))
  }
  return ancestors
}

/** Where a path lies once `oldPath` has become `newPath`. */
export const followMove = (path: string, oldPath: string, newPath: string): string =>
  isWithin(path, oldPath) ? newPath + path.slice(oldPath.length) : path
