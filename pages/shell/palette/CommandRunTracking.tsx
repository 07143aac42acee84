/*
 * Reports a command's run with its id, its source and the current product surface; a zone is added
 * if the command has a boundary. It draws nothing, but has to stay mounted to listen.
 */
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import { useSivoKeybindingRuns } from "../../base/keybindings/index.ts"
import { track } from "../../base/telemetry/index.ts"
import { useLastProductSurface } from "../../service/product-surfaces/index.ts"

/** Tells of each command that runs, from wherever. */
export function CommandRunTracking() {
  const surface = useLastProductSurface()
  useSivoKeybindingRuns(({ command, source }) =>
    track(TrackingEventName.COMMAND_EXECUTED, {
      command_id: command.id,
      source,
      ...(command.boundary && { zone: command.boundary.label }),
      product_surface: surface
    })
  )
  return null
}
