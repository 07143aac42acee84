/*
 * Gives the same advice about a nightly backup in Arabic, Japanese or Polish. The pattern of each
 * language serves twice: joined with the others it calls up the scene, and alone it picks the
 * text.
 */
import type { Scene } from "./Scene.ts"

const arabic = {
  script: /[\u0600-\u06ff]/,
  text: `يكفي أمر واحد لنسخ السجلّات إلى المجلد ‎\`/srv/backup/2026\`‎ كل ليلة:

\`\`\`sh
rsync -a --delete ~/logs/ /srv/backup/2026/
\`\`\`

1. احفظه في الملف \`scripts/backup.sh\`.
2. شغّله مرة واحدة بنفسك، وتأكّد من أن عدد الملفات **متساوٍ** في الجهتين.
3. أضفه بعد ذلك إلى المهام المجدولة عند الساعة 02:30.

إذا امتلأ القرص، يتوقف الأمر ويكتب السبب في \`backup.log\`، ولا يُحذف شيء من الأصل.`
}

/**
 * Looks for kana, so a question written in kanji alone isn't recognised as Japanese.
 */
const japanese = {
  script: /[\u3040-\u30ff]/,
  text: `毎晩ログを\`/srv/backup/2026\`へ写すには、次のコマンドひとつで足ります。

\`\`\`sh
rsync -a --delete ~/logs/ /srv/backup/2026/
\`\`\`

1. \`scripts/backup.sh\`として保存します。
2. まず一度だけ手で実行し、両方のファイル数が**同じ**であることを確かめます。
3. そのあと、午前2時30分の定期実行に加えます。

ディスクがいっぱいになると、コマンドは止まり、理由を\`backup.log\`に書きます。元のファイルは消えません。`
}

/**
 * The common words catch questions typed without Polish letters, such as "jak to skopiowac".
 */
const polish = {
  script: /[ąćęłńśźż]|\b(jak|czy|proszę|dlaczego)\b/i,
  text: `Wystarczy jedno polecenie, które co noc kopiuje dzienniki do \`/srv/backup/2026\`:

\`\`\`sh
rsync -a --delete ~/logs/ /srv/backup/2026/
\`\`\`

1. Zapisz je w pliku \`scripts/backup.sh\`.
2. Uruchom je raz ręcznie i sprawdź, czy po obu stronach jest **tyle samo** plików.
3. Potem dodaj je do zadań o 02:30.

Gdy zabraknie miejsca na dysku, polecenie się zatrzyma i zapisze powód w \`backup.log\`. Oryginały zostają nietknięte.`
}

/** Answers in the question's language, or in all three when the question names them. */
export const languages: Scene = {
  name: "languages",
  asksFor: new RegExp(
    `${arabic.script.source}|${japanese.script.source}|${polish.script.source}|Arabic|Japanese|(?:in|and) Polish`,
    "i"
  ),
  title: (question) => question.trim().slice(0, 40),
  answer(answer, { text }) {
    // The first match wins, in this order. "Answer in Polish" contains no pattern of its own
    // language, finds nothing here and so gets all three texts under headings.
    const asked = [arabic, japanese, polish].find(({ script }) => script.test(text))
    if (asked) answer.say(asked.text)
    else {
      answer.say(
        `## العربية\n\n${arabic.text}\n\n## 日本語\n\n${japanese.text}\n\n## Polski\n\n${polish.text}`
      )
    }
  }
}
