import type { App } from "#desktop-shell"

export interface SecondLaunch {
  readonly argv: readonly string[]
  readonly additionalData: unknown
}

/** Names who follows the launches from now on, and those that waited. */
export type FollowSecondLaunches = (follower: (launch: SecondLaunch) => void) => void

/**
 * Hears of other starts of the app from now on. Until somebody follows them they wait, so
 * that none is lost while the app itself starts.
 */
export function collectSecondLaunches(app: App): FollowSecondLaunches {
  const waiting: SecondLaunch[] = []
  let follow = (launch: SecondLaunch): void => void waiting.push(launch)
  app.on("second-instance", (argv, _workingDirectory, additionalData) => {
    follow({ argv, additionalData })
  })
  return (follower) => {
    follow = follower
    waiting.splice(0).forEach(follower)
  }
}
