/** The first that fits decides, so the telling ones stand first. */
const CODE_LANGUAGE_RULES: readonly (readonly [pattern: RegExp, language: string])[] = [
  [/^#!.*\b(?:ba|z)?sh\b/, "bash"],
  [/^#!.*\bpython/, "python"],
  [/^\s*<(?:!doctype html|html|head|body|div|script)\b/i, "html"],
  [/^\s*<\?xml\b/, "xml"],
  [/^\s*[{[]\s*(?:"[^"\n]*"\s*:|[{["\d])[\s\S]*[}\]]\s*$/, "json"],
  [
    /^\s*(?:SELECT\b[\s\S]+\bFROM|INSERT\s+INTO|CREATE\s+(?:TABLE|VIEW|INDEX)|UPDATE\b.+\bSET)\b/i,
    "sql"
  ],
  [/^\s*(?:package \w+$|func (?:\([^)]*\) )?\w+\()/m, "go"],
  [/^\s*(?:pub )?(?:fn \w+[<(]|impl\b.*\{|use \w+::)/m, "rust"],
  [/^\s*#include\s*[<"]/m, "cpp"],
  [/^\s*(?:public|private|protected) (?:static |final )*(?:class|void|int|String)\b/m, "java"],
  [/^\s*(?:def \w+\(.*\).*:|class \w+.*:|from [\w.]+ import \w|if __name__ ==)\s*/m, "python"],
  [
    /^\s*(?:export )?(?:interface \w+|type \w+ =|enum \w+)|\b(?:const|let|function)\b.*:\s*(?:string|number|boolean)\b/m,
    "typescript"
  ],
  [
    /^\s*(?:(?:export )?(?:const|let|var|async function|function)\s+[\w{[$]|import .+ from ["'])/m,
    "javascript"
  ],
  [/^\s*(?:[.#]?[\w-]+(?:[ >+~,:.#][\w-]+)*)\s*\{\s*[\w-]+\s*:[^{}]+;/m, "css"],
  [/^\s*(?:\$ |sudo |npm |npx |git |cd |curl |docker |apt(?:-get)? )/m, "bash"]
]

/** In characters. The beginning tells what a text is, and a long line would cost the patterns too much. */
export const JUDGED_LENGTH = 10_000

/** The language of pasted code; "" when it is code of an unknown one, null when it reads as text. */
export function detectPastedCodeLanguage(text: string): string | null {
  const judged = text.slice(0, JUDGED_LENGTH)
  const lines = judged.split("\n").filter((line) => line.trim())
  if (lines.length < 2) return null
  const rule = CODE_LANGUAGE_RULES.find(([pattern]) => pattern.test(judged))
  if (rule) return rule[1]
  return lines.filter(hasCodeLineSignal).length >= 2 ? "" : null
}

function hasCodeLineSignal(line: string): boolean {
  return (
    /[;{}]\s*$|^\s*[}\])]+[;,]?\s*$|=>|^\s*(?:\/\/|\/\*|#!)/.test(line) ||
    /^\s*(?:return|if|for|while|else|elif|end|import)\b.*[;:({]\s*$/.test(line) ||
    /^\s*[\w.[\]]+\s*(?:[-+*/]?=)\s*\S/.test(line)
  )
}
