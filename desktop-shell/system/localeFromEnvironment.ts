/**
 * The language tag that the environment asks for: "de_CH.UTF-8" gives "de-CH". Null when it names
 * no language, as "C" does, and where the system has settings of its own for this.
 */
export function localeFromEnvironment(env: NodeJS.ProcessEnv): string | null {
  const setting = env["LC_ALL"] || env["LC_MESSAGES"] || env["LANG"] || ""
  const [name] = /^[a-z]{2,3}(_[a-z\d]+)*(?=[.@]|$)/i.exec(setting) ?? []
  return name?.replaceAll("_", "-") ?? null
}
