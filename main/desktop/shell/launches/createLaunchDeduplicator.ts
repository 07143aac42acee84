import { Option, Schema } from "effect"

/** Sent with each launch to the instance that runs already. */
const LaunchNotification = Schema.Struct({ launchId: Schema.String })
const readNotification = Schema.decodeUnknownOption(LaunchNotification)

const REMEMBERED_LAUNCHES = 20

/** Tells launches apart from the repeated news of one. A launch without an id always counts. */
export function createLaunchDeduplicator(): (additionalData: unknown) => boolean {
  const recentIds: string[] = []
  return (additionalData) => {
    const notification = readNotification(additionalData)
    if (Option.isNone(notification)) return true
    const { launchId } = notification.value
    if (recentIds.includes(launchId)) return false
    recentIds.push(launchId)
    if (recentIds.length > REMEMBERED_LAUNCHES) recentIds.shift()
    return true
  }
}
