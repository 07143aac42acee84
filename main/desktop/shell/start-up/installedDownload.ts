import { installerOf, type Installer } from "./installerOf.ts"

/** How this app came onto this machine; null when it runs from its sources. */
export const installedDownload = ({
  platform,
  env,
  execPath
}: Pick<NodeJS.Process, "platform" | "env" | "execPath"> = process): Installer | null =>
  installerOf({
    platform,
    env,
    execPath,
    // Sources bring a Node of their own.
    isPackaged: !execPath.includes("node_modules"),
    // Sources may lie there too, and run on any Node.
    packageType: () => (/^\/opt\/.*\/(?!node$)[^/]+$/.test(execPath) ? "deb" : null)
  })
