import type { Updater } from "#desktop-shell"

/** The new app would keep the old one's files and sockets open. Standard input and outputs stay. */
const CLOSE_INHERITED_DESCRIPTORS_THEN_EXEC = `for path in /proc/self/fd/*; do
  fd=\${path##*/}
  if [ "$fd" -gt 2 ]; then eval "exec $fd>&-"; fi
done
exec "$@"`

/** Makes the updater start the new AppImage without what the quitting app has open. */
export function relaunchAppImageWithoutInheritedDescriptors(
  updater: Pick<Updater, "spawnLogged">
): void {
  const spawnLogged = updater.spawnLogged?.bind(updater)
  if (!spawnLogged) return
  updater.spawnLogged = (command, args = [], ...rest) => {
    // The command comes twice: as the script's own name, and as what it starts.
    const script = ["-p", "-c", CLOSE_INHERITED_DESCRIPTORS_THEN_EXEC, command, command, ...args]
    return spawnLogged("bash", script, ...rest)
  }
}
