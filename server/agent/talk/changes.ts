/** Says in one line what has changed, in each of the agent's languages. */
import { capital } from '../capital'
import type { Change, Place, SongPart } from '../changes'
import type { Mood } from '../lyrics/texts'
import { sounds } from '../sounds'
import type { Language } from '../types'
import { talkIn } from './talk'

/**
 * Ties each kind of change to a function that receives exactly that member of the union, with its
 * own fields. A new kind in Change therefore stops all four language tables from compiling until
 * each has a sentence for it.
 */
type Tellers = { [Kind in Change['kind']]: (change: Extract<Change, { kind: Kind }>) => string }

/** A long line is enough by its beginning. */
const brief = (words: string) => (words.length > 60 ? `${words.slice(0, 56).trimEnd()} …` : words)

const isLine = ({ line, quote }: Place) => line !== undefined || quote !== undefined

/** The names of the agent's languages, in each of them. */
const languages: Record<Language, Record<Language, string>> = {
  en: { en: 'English', zh: 'Chinese', de: 'German', ar: 'Arabic' },
  zh: { en: '英文', zh: '中文', de: '德文', ar: '阿拉伯文' },
  de: { en: 'Englisch', zh: 'Chinesisch', de: 'Deutsch', ar: 'Arabisch' },
  ar: { en: 'بالإنجليزية', zh: 'بالصينية', de: 'بالألمانية', ar: 'بالعربية' },
}

/**
 * The function runs once, when the module loads, and keeps its word tables private, so each
 * language can reuse names such as moods with other contents. Its sentences are only put together
 * when a change is told.
 */
const english: Tellers = (() => {
  const parts: Record<SongPart, string> = {
    ...{ verse: 'verse', chorus: 'chorus', bridge: 'bridge', ending: 'ending' },
  }
  // Comparatives in lower case, because they mostly follow a comma inside a sentence. The mood
  // line, which starts with one, raises the first letter itself.
  const moods: Record<Mood, string> = {
    ...{ sad: 'sadder', happy: 'happier', warm: 'warmer', funny: 'funnier', calm: 'calmer' },
    ...{ wild: 'livelier', tender: 'more tender', hopeful: 'more hopeful' },
    serious: 'plainer, with less sugar',
  }
  // A place that names no part is spoken of as a verse. The default covers undefined only.
  const part = ({ part: name = 'verse' }: Place) => parts[name]
  return {
    // Three cases hang on words, and their order matters: an empty string means the line was
    // removed, a filled one is quoted as the new line, and a missing one means it was replaced
    // without the new text at hand. The empty string must be tested first, or it would fall into
    // the last case. A removed line is named only if said opens with a quotation mark; any other
    // wording becomes "One line is gone".
    line: ({ words, place }) =>
      words === ''
        ? `${place.said.startsWith('“') ? place.said : 'One line'} is gone`
        : words
          ? `New line: “${brief(words)}”`
          : 'Another line in that place; if you have your own words for it, just type them',
    // Up to 60 characters are quoted in full. Longer text is cut by brief to its first 56 plus "
    // …", so a quote never takes more than 58 once it is cut.
    newLine: ({ words }) => (words ? `One more line: “${brief(words)}”` : 'One more line'),
    // Each optional detail brings its own comma, so any mix of them reads well. A chorus about
    // rain in a calm mood gives "A new chorus, about rain, calmer".
    another: ({ place, about, mood, language }) =>
      `A new ${part(place)}${about ? `, about ${brief(about)}` : ''}${mood ? `, ${moods[mood]}` : ''}${language ? `, in ${languages.en[language]}` : ''}`,
    // The part is read from the change itself, not from a place, so the fallback to a verse does
    // not apply here.
    add: (change) =>
      `One more ${parts[change.part]}${change.about ? `, about ${brief(change.about)}` : ''}`,
    drop: ({ place }) => `Without that ${part(place)}`,
    // The places listed are the ones that stay, not the ones taken out: a lone chorus gives "Only
    // the chorus is left".
    dropOthers: ({ places }) => `Only the ${places.map(part).join(' and the ')} is left`,
    foreign: ({ language }) => `Two lines in ${languages.en[language]}`,
    moveBeside: ({ place }) => `The ${part(place)} has moved`,
    // Only the first place is read, and it settles the wording for both: a line gives "lines",
    // anything else the plural of its part.
    swap: ({ places: [one] }) =>
      `The two ${isLine(one) ? 'lines' : `${part(one)}s`} have changed places`,
    move: ({ place, to }) => `The ${part(place)} now comes ${to === 'front' ? 'first' : 'last'}`,
    repeat: ({ place }) => `The ${part(place)} is sung once more`,
    // Says that something was spared without naming it; only whether except is empty matters.
    all: ({ except }) =>
      except.length > 0 ? 'New words for everything else' : 'New words from start to end',
    // Without a place the change concerns the whole song, here and in longer below.
    shorter: ({ place }) =>
      place ? `A shorter ${part(place)}` : 'Shorter: what remains says it all',
    longer: ({ place }) => (place ? `A longer ${part(place)}` : 'Longer: there’s one more verse'),
    // Turns "sadder" into "Sadder, above all in the bridge", since the mood stands at the start
    // here.
    mood: ({ mood }) =>
      `${moods[mood].replace(/^./, (letter) => letter.toUpperCase())}, above all in the bridge`,
    title: ({ title }) => `New title: “${title}”`,
    exchange: ({ from, to }) => `“${from}” is now “${to}”`,
    trade: ({ words }) => `${words.map((word) => `“${word}”`).join(' and ')} have changed places`,
    once: ({ word }) => `“${word}” is only sung in one place now`,
    mention: ({ about }) => `One more line, with “${brief(about)}”`,
    speech: ({ speech }) =>
      ({
        together: 'It says “we” now instead of “I”',
        formal: 'It no longer says “you”',
      })[speech],
    without: ({ words }) => `Without ${words.map((word) => `“${word}”`).join(', ')}`,
    tell: () => 'What you told me is in the song now',
    with: ({ names }) => `${names.join(' and ')} came in`,
    // The || also catches an empty name, not just a missing one, so the sentence always has
    // someone to speak to.
    speakTo: ({ who }) => `One verse now speaks to ${who || 'them'} directly`,
    // The verb changes with the subject, so the fallback replaces "tells" as well as the name.
    view: ({ who }) => `${who ? `${who} tells` : 'They tell'} it now`,
    // Takes nothing from the change and names English outright. It is therefore true only if
    // tellOf is asked for English when the song has become English; the other tables do the same
    // with their own language.
    language: () =>
      'The song is in English now. Your own sentences would need you to translate them',
    idea: ({ offer }) => `Written again, after “${offer.plan.name}”`,
    faster: () => 'Faster tempo',
    slower: () => 'Slower tempo',
    tempo: ({ tempo }) => `Tempo: ${tempo} bpm`,
    // With isNear set, the user's own word for the style comes first and the sound really used is
    // named after it, so the substitution is not hidden. Otherwise said is ignored and only the
    // sound is named.
    style: ({ style, said, isNear }) =>
      isNear
        ? `New sound: ${said}, the nearest I can play is ${sounds[style].words.en[2]}`
        : `New sound: ${sounds[style].words.en[2]}`,
    notStyle: ({ said }) => `No ${said} any more`,
    otherStyle: () => 'New sound',
    instrument: ({ name }) => `With ${name}`,
    silent: ({ name }) => `No ${name} any more`,
    only: ({ names }) => `Only ${names.join(' and ')}`,
    // Nobody is handled first because it means no singing at all, which "sung differently" would
    // contradict. For the rest, the description comes from the talk texts of the same language, so
    // a voice is described alike in both; a voice with an empty sound there is called "one voice".
    voice: ({ voice, place }) =>
      voice === 'nobody'
        ? 'Only the music, and nobody sings'
        : `${place ? `The ${part(place)} is sung` : 'Sung'} differently: ${talkIn('en').marks[voice].sound || 'one voice'}`,
  }
})()

/**
 * Chinese needs neither articles nor plural forms, so one table of part names serves every
 * sentence.
 */
const chinese: Tellers = (() => {
  const parts: Record<SongPart, string> = {
    verse: '主歌',
    chorus: '副歌',
    bridge: '桥段',
    ending: '结尾',
  }
  const moods: Record<Mood, string> = {
    ...{
      sad: '更伤感',
      happy: '更开心',
      warm: '更温暖',
      funny: '更有趣',
      calm: '更安静',
      wild: '更有劲',
    },
    ...{ tender: '更温柔', hopeful: '更有希望', serious: '更朴实' },
  }
  const part = ({ part: name = 'verse' }: Place) => parts[name]
  return {
    // Unlike the English version, a removed line is not quoted, so place is not read. The three
    // cases of words are otherwise the same.
    line: ({ words }) =>
      words === ''
        ? '去掉了一句'
        : words
          ? `新的一句：“${brief(words)}”`
          : '那里换了一句；你有自己的词，直接发给我就行',
    newLine: ({ words }) => (words ? `多了一句：“${brief(words)}”` : '多了一句'),
    // The language stands directly before the part, as Chinese word order wants: a verse in
    // English gives 换了一段英文主歌. Topic and mood follow, each with its own comma.
    another: ({ place, about, mood, language }) =>
      `换了一段${language ? languages.zh[language] : ''}${part(place)}${about ? `，写的是${brief(about)}` : ''}${mood ? `，${moods[mood]}` : ''}`,
    add: (change) =>
      `多了一段${parts[change.part]}${change.about ? `，写的是${brief(change.about)}` : ''}`,
    drop: ({ place }) => `去掉了${part(place)}`,
    dropOthers: ({ places }) => `只留下了${places.map(part).join('和')}`,
    foreign: ({ language }) => `多了两句${languages.zh[language]}`,
    moveBeside: ({ place }) => `${part(place)}换了位置`,
    // 段 fits any part, so the sentence for parts names neither of them.
    swap: ({ places: [one] }) => (isLine(one) ? '两句换了位置' : '两段换了位置'),
    move: ({ place, to }) => `${part(place)}放到了${to === 'front' ? '最前面' : '最后'}`,
    repeat: ({ place }) => `${part(place)}再唱一遍`,
    all: ({ except }) => (except.length > 0 ? '其他的词全部换新' : '从头到尾换了新词'),
    shorter: ({ place }) => (place ? `${part(place)}短了一些` : '短了一些，该说的都还在'),
    longer: ({ place }) => (place ? `${part(place)}长了一些` : '长了一些，多了一段主歌'),
    // The mood can open the sentence as it is, since there are no capital letters to raise.
    mood: ({ mood }) => `${moods[mood]}，尤其是桥段`,
    title: ({ title }) => `新歌名：《${title}》`,
    exchange: ({ from, to }) => `“${from}”改成了“${to}”`,
    trade: ({ words }) => `${words.map((word) => `“${word}”`).join('和')}对调了`,
    once: ({ word }) => `“${word}”现在只在一处唱到`,
    mention: ({ about }) => `多了一句，提到了“${brief(about)}”`,
    speech: ({ speech }) =>
      ({
        together: '“我”换成了“我们”',
        formal: '不再用“你”来称呼',
      })[speech],
    without: ({ words }) => `去掉了${words.map((word) => `“${word}”`).join('、')}`,
    tell: () => '你说的都写进去了',
    with: ({ names }) => `${names.join('和')}写进了歌里`,
    speakTo: ({ who }) => `有一段直接唱给${who || '主角'}听`,
    view: ({ who }) => `现在由${who || '主角'}自己来唱`,
    language: () => '现在是中文歌了，你自己的原话需要你来翻译',
    idea: ({ offer }) => `按“${offer.plan.name}”重写了`,
    faster: () => '速度更快',
    slower: () => '速度更慢',
    tempo: ({ tempo }) => `速度：${tempo} bpm`,
    style: ({ style, said, isNear }) =>
      isNear
        ? `换了曲风：${said}，我会的里面最接近的是${sounds[style].words.zh[2]}`
        : `换了曲风：${sounds[style].words.zh[2]}`,
    notStyle: ({ said }) => `不再是${said}`,
    otherStyle: () => '换了曲风',
    instrument: ({ name }) => `加上了${name}`,
    silent: ({ name }) => `不再有${name}`,
    only: ({ names }) => `只留${names.join('和')}`,
    // Reads only the voice: even when a single part is sung differently, the sentence does not say
    // which.
    voice: ({ voice }) =>
      voice === 'nobody'
        ? '只留音乐，没有人唱'
        : `换了唱法：${talkIn('zh').marks[voice].sound || '独唱'}`,
  }
})()

/**
 * Three tables hold the parts, because German articles and endings follow the noun's gender: "Neue
 * Strophe" but "Neuer Refrain". A new part needs an entry in each of them.
 */
const german: Tellers = (() => {
  const fresh: Record<SongPart, string> = {
    ...{
      verse: 'Neue Strophe',
      chorus: 'Neuer Refrain',
      bridge: 'Neue Bridge',
      ending: 'Neuer Schluss',
    },
  }
  // Used only for added parts. A bridge or an ending reads as "with" one, where verse and chorus
  // are counted as one more.
  const more: Record<SongPart, string> = {
    ...{
      verse: 'Eine Strophe mehr',
      chorus: 'Ein Refrain mehr',
      bridge: 'Mit Bridge',
      ending: 'Mit Schluss',
    },
  }
  // These are subject forms with a capital letter. They fit at the start of a sentence or after a
  // colon; after a verb or preposition "Der Refrain" could need another form.
  const the: Record<SongPart, string> = {
    ...{ verse: 'Die Strophe', chorus: 'Der Refrain', bridge: 'Die Bridge', ending: 'Der Schluss' },
  }
  const moods: Record<Mood, string> = {
    ...{
      sad: 'trauriger',
      happy: 'fröhlicher',
      warm: 'wärmer',
      funny: 'lustiger',
      calm: 'ruhiger',
    },
    ...{ wild: 'wilder', tender: 'zärtlicher', hopeful: 'hoffnungsvoller', serious: 'schlichter' },
  }
  // Returns the key of the part and not a word for it, as the caller still has to choose between
  // the tables. A missing part counts as a verse here too.
  const name = ({ part = 'verse' }: Place) => part
  return {
    line: ({ words }) =>
      words === ''
        ? 'Eine Zeile weniger'
        : words
          ? `Neue Zeile: „${brief(words)}“`
          : 'Dort steht jetzt eine andere Zeile; hast du eigene Worte dafür, schreib sie einfach',
    newLine: ({ words }) => (words ? `Eine Zeile mehr: „${brief(words)}“` : 'Eine Zeile mehr'),
    // The colon after "über" lets the topic stand as the user put it, without bending it to the
    // case the preposition asks for. A chorus about Regen in a calm mood gives "Neuer Refrain,
    // über: Regen, ruhiger".
    another: ({ place, about, mood, language }) =>
      `${fresh[name(place)]}${about ? `, über: ${brief(about)}` : ''}${mood ? `, ${moods[mood]}` : ''}${language ? `, auf ${languages.de[language]}` : ''}`,
    add: (change) => `${more[change.part]}${change.about ? `, über: ${brief(change.about)}` : ''}`,
    drop: ({ place }) => `${the[name(place)]} ist weg`,
    dropOthers: ({ places }) =>
      `Geblieben ist nur: ${places.map((one) => the[name(one)]).join(', ')}`,
    foreign: ({ language }) => `Zwei Zeilen auf ${languages.de[language]}`,
    moveBeside: ({ place }) => `${the[name(place)]} steht jetzt an einer anderen Stelle`,
    // "Teile" covers every kind of part, which avoids a fourth table of plurals.
    swap: ({ places: [one] }) => `Die zwei ${isLine(one) ? 'Zeilen' : 'Teile'} haben getauscht`,
    move: ({ place, to }) =>
      `${the[name(place)]} kommt jetzt ${to === 'front' ? 'zuerst' : 'zuletzt'}`,
    repeat: ({ place }) => `${the[name(place)]} kommt noch einmal`,
    all: ({ except }) =>
      except.length > 0 ? 'Alles andere hat neue Worte' : 'Neue Worte von vorn bis hinten',
    shorter: ({ place }) => (place ? `${the[name(place)]} ist kürzer` : 'Kürzer'),
    longer: ({ place }) => (place ? `${the[name(place)]} ist länger` : 'Länger: eine Strophe mehr'),
    mood: ({ mood }) =>
      `${moods[mood].replace(/^./, (letter) => letter.toUpperCase())}, vor allem in der Bridge`,
    title: ({ title }) => `Neuer Titel: „${title}“`,
    exchange: ({ from, to }) => `Aus „${from}“ wurde „${to}“`,
    trade: ({ words }) => `${words.map((word) => `„${word}“`).join(' und ')} haben getauscht`,
    once: ({ word }) => `„${word}“ kommt nur noch an einer Stelle vor`,
    mention: ({ about }) => `Eine Zeile mehr, mit: ${brief(about)}`,
    speech: ({ speech }) =>
      ({
        together: 'Jetzt singt ein „Wir“ statt einem „Ich“',
        formal: 'Niemand wird mehr geduzt',
      })[speech],
    without: ({ words }) => `Ohne ${words.map((word) => `„${word}“`).join(', ')}`,
    tell: () => 'Was du erzählt hast, steht jetzt im Lied',
    with: ({ names }) => `Neu dabei: ${names.join(' und ')}`,
    speakTo: ({ who }) => `Eine Strophe spricht jetzt direkt zu: ${who || 'dir'}`,
    view: ({ who }) => `Jetzt erzählt ${who || 'die Hauptperson'} selbst`,
    language: () => 'Das Lied ist jetzt auf Deutsch. Deine eigenen Sätze müsstest du übersetzen',
    idea: ({ offer }) => `Neu geschrieben, nach „${offer.plan.name}“`,
    faster: () => 'Schnelleres Tempo',
    slower: () => 'Langsameres Tempo',
    tempo: ({ tempo }) => `Tempo: ${tempo} bpm`,
    // The user's word passes through capital because German nouns are written with a capital
    // letter; the other languages insert it as it came.
    style: ({ style, said, isNear }) =>
      isNear
        ? `Neuer Klang: ${capital(said)}, am nächsten kommt bei mir ${sounds[style].words.de[2]}`
        : `Neuer Klang: ${sounds[style].words.de[2]}`,
    notStyle: ({ said }) => `Kein ${capital(said)} mehr`,
    otherStyle: () => 'Neuer Klang',
    // The field is renamed to instrument so that it does not hide the helper name defined above.
    instrument: ({ name: instrument }) => `Neu im Klang: ${capital(instrument)}`,
    silent: ({ name: instrument }) => `Ohne ${capital(instrument)}`,
    // Since map hands over the index as well, a second parameter added to capital would receive it
    // here.
    only: ({ names }) => `Nur ${names.map(capital).join(' und ')}`,
    // With a place the sentence needs a full verb, "Der Refrain wird anders gesungen"; without one
    // the short form is enough.
    voice: ({ voice, place }) =>
      voice === 'nobody'
        ? 'Nur noch Musik, und niemand singt'
        : `${place ? `${the[name(place)]} wird anders gesungen` : 'Anders gesungen'}: ${talkIn('de').marks[voice].sound || 'eine Stimme'}`,
  }
})()

/**
 * Two tables are enough here: fresh serves both a replaced and an added part, so without further
 * details both changes read the same.
 */
const arabic: Tellers = (() => {
  const fresh: Record<SongPart, string> = {
    ...{ verse: 'مقطع جديد', chorus: 'لازمة جديدة', bridge: 'جسر جديد', ending: 'خاتمة جديدة' },
  }
  // Forms with the definite article, for parts already in the song; fresh holds the indefinite
  // ones, each with its adjective in the matching gender.
  const the: Record<SongPart, string> = {
    ...{ verse: 'المقطع', chorus: 'اللازمة', bridge: 'الجسر', ending: 'الخاتمة' },
  }
  const moods: Record<Mood, string> = {
    ...{ sad: 'أكثر حزنًا', happy: 'أكثر فرحًا', warm: 'أدفأ', funny: 'أكثر مرحًا', calm: 'أهدأ' },
    ...{ wild: 'أقوى', tender: 'أرقّ', hopeful: 'أكثر أملًا', serious: 'أبسط' },
  }
  const name = ({ part = 'verse' }: Place) => part
  return {
    line: ({ words }) =>
      words === ''
        ? 'حذفت سطرًا'
        : words
          ? `سطر جديد: «${brief(words)}»`
          : 'وضعت هناك سطرًا آخر، وإن كانت لديك كلمات له فاكتبها لي',
    newLine: ({ words }) => (words ? `أضفت سطرًا: «${brief(words)}»` : 'أضفت سطرًا'),
    // The Arabic names in languages already carry the preposition "in", so only a space goes
    // before them: a verse in English gives "مقطع جديد بالإنجليزية".
    another: ({ place, about, mood, language }) =>
      `${fresh[name(place)]}${about ? ` عن ${brief(about)}` : ''}${mood ? `، ${moods[mood]}` : ''}${language ? ` ${languages.ar[language]}` : ''}`,
    add: (change) => `${fresh[change.part]}${change.about ? ` عن ${brief(change.about)}` : ''}`,
    drop: ({ place }) => `حذفت ${the[name(place)]}`,
    // As in arabic.ts, the و is joined to the word that follows, so the separator ends without a
    // space.
    dropOthers: ({ places }) => `لم يبق إلا ${places.map((one) => the[name(one)]).join(' و')}`,
    foreign: ({ language }) => `سطران ${languages.ar[language]}`,
    moveBeside: ({ place }) => `نقلت ${the[name(place)]}`,
    // Arabic has a dual form that changes the noun itself, so both sentences are written out in
    // full instead of adding a plural ending.
    swap: ({ places: [one] }) =>
      isLine(one) ? 'تبادل السطران مكانيهما' : 'تبادل المقطعان مكانيهما',
    move: ({ place, to }) =>
      `${the[name(place)]} الآن ${to === 'front' ? 'في البداية' : 'في النهاية'}`,
    repeat: ({ place }) => `${the[name(place)]} مرّة أخرى`,
    all: ({ except }) =>
      except.length > 0 ? 'كلمات جديدة لكلّ ما عداها' : 'كلمات جديدة من أوّلها إلى آخرها',
    shorter: ({ place }) => (place ? `${the[name(place)]} أقصر` : 'أقصر'),
    longer: ({ place }) => (place ? `${the[name(place)]} أطول` : 'أطول: مقطع إضافي'),
    mood: ({ mood }) => `${moods[mood]}، خصوصًا في الجسر`,
    title: ({ title }) => `عنوان جديد: «${title}»`,
    exchange: ({ from, to }) => `أصبح «${from}» «${to}»`,
    // The verb comes before the words and its object after them, so the joined list has to sit in
    // the middle.
    trade: ({ words }) => `تبادل ${words.map((word) => `«${word}»`).join(' و')} المكان`,
    once: ({ word }) => `«${word}» لا يرد الآن إلا في موضع واحد`,
    mention: ({ about }) => `أضفت سطرًا فيه: ${brief(about)}`,
    speech: ({ speech }) =>
      ({
        together: 'الأغنية الآن بصيغة «نحن»',
        formal: 'لم تعد الأغنية تخاطب أحدًا بـ«أنت»',
      })[speech],
    without: ({ words }) => `دون ${words.map((word) => `«${word}»`).join('، ')}`,
    tell: () => 'ما حكيته لي صار في الأغنية',
    with: ({ names }) => `أضفت ${names.join(' و')}`,
    speakTo: ({ who }) => `مقطع يخاطب ${who || 'صاحبها'} مباشرة`,
    view: ({ who }) => `الحكاية الآن بلسان ${who || 'صاحبها'}`,
    language: () => 'الأغنية الآن بالعربية، أمّا جملك أنت فتحتاج إلى ترجمتك',
    idea: ({ offer }) => `كتبتها من جديد على فكرة «${offer.plan.name}»`,
    faster: () => 'إيقاع أسرع',
    slower: () => 'إيقاع أبطأ',
    tempo: ({ tempo }) => `السرعة: ${tempo} bpm`,
    style: ({ style, said, isNear }) =>
      isNear
        ? `صوت جديد: ${said}، وأقرب ما أعزفه إليه ${sounds[style].words.ar[2]}`
        : `صوت جديد: ${sounds[style].words.ar[2]}`,
    notStyle: ({ said }) => `بلا ${said}`,
    otherStyle: () => 'صوت جديد',
    instrument: ({ name: instrument }) => `مع ${instrument}`,
    silent: ({ name: instrument }) => `بلا ${instrument}`,
    only: ({ names }) => `${names.join(' و')} فقط`,
    // With a place the line names the part being sung, otherwise it only says that the singing
    // differs. The sound comes from the Arabic talk texts, with "صوت واحد" when that is empty.
    voice: ({ voice, place }) =>
      voice === 'nobody'
        ? 'موسيقى فقط، ولا أحد يغنّي'
        : `${place ? `غناء ${the[name(place)]}` : 'غناء مختلف'}: ${talkIn('ar').marks[voice].sound || 'صوت واحد'}`,
  }
})()

/**
 * The Record type demands a table for each language, so adding one to Language fails to compile
 * until its sentences exist.
 */
const tellers: Record<Language, Tellers> = { en: english, zh: chinese, de: german, ar: arabic }

/**
 * Picks the language first, then the sentence for the kind: a tempo change to 96 gives "Tempo: 96
 * bpm" in English. The cast is needed because TypeScript cannot see that the function found under
 * change.kind accepts this very change. Tellers guarantees that match, but only at compile time; a
 * kind from outside the type would find no function and throw.
 */
export const tellOf = (change: Change, language: Language): string =>
  (tellers[language][change.kind] as (one: Change) => string)(change)
