/** Empty for what lies at the top. */
export const parentPathOf = (path: string): string =>
  path.slice(0, Math.max(0, path.lastIndexOf("/")))

export const joinPath = (parentPath: string, name: string): string =>
  parentPath ? `${parentPath}/${name}` : name

export const isInside = (path: string, directoryPath: string): boolean =>
  path.startsWith(`${directoryPath}/`)

export const isWithin = (path: string, directoryPath: string): boolean =>
  path === directoryPath || isInside(path, directoryPath)

/** Where a path lies once `oldPath` has become `newPath`. */
export const followMove = (path: string, oldPath: string, newPath: string): string =>
  isWithin(path, oldPath) ? newPath + path.slice(oldPath.length) : path
