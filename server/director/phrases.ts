/** Short sentences that the agent understands, in each of its languages. */

export const nowPlease =
  /\bjust (write|do|make|sing) it\b|\bwrite it (now|already|for me)\b|\bsurprise me\b|\bgo ahead\b|\bskip the plans?\b|\byou (?:choose|decide|pick)\b|\bup to you\b|\bpick (?:one|for me)\b|(?:^|[,.!] ?|\b(?:and|now|please|then) )(?:do|write|make) (?:it|the song)(?: now|,? (?:i trust you|please))*[.!]*$|^(?:i have )?no idea[.!]*$|^(?:idk|i don['’]t know|anything|whatever)[.!]*$|直接写|^(?:那就|好[，,]?|就)?写吧|直接出|随便(?:写|吧|[。！]*$)|不知道[。！]*$|你来定|你决定|就这样写|schreib(e)? (es|das)(?: einfach| bitte| jetzt| mal)*(?=[.!]*$)|schreib(e)? (es|das) einfach|überrasch mich|leg los|^keine ahnung[.!]*$|^egal[.!]*$|اكتبها مباشرة|فاجئني/i
export const otherPlease =
  /\b(other|another|different|more|new) (ideas?|plans?|options?|ones)\b|\bsomething else\b|\bnone of (them|these)\b|换个想法|换一批|别的想法|其他想法|都不喜欢|换几个|andere ideen|etwas anderes|أفكار أخرى|شيئًا آخر/i
export const newSong =
  /(?<!\bnot )\b(?:a|an|another|new|one more|next)\s+(?:[\w-]+\s+)?song\s+(?:about|for|to|on)\b|\bwrite (?:me )?(?:a|an|another|one)\b|\bnew (?:song|idea)\b|(?:写|来|做)(?:一|另一|另外一)?首|新歌|再写一首|(?:neues|anderes|ein) (?:lied|song) (?:für|über)|أغنية (?:جديدة|أخرى|عن)/i
export const heavyHeart =
  /\b(i am|i['’]m|i feel|feeling|i['’]ve been) (?:so |really |very |just |a bit |pretty )?(sad|down|awful|terrible|lonely|depressed|exhausted|broken|lost|miserable|heartbroken|tired of)|\bi miss (?:her|him|them|you)\b|\bmade me cry\b|\b(worst|terrible|horrible|awful) (day|week|year)\b|\bcan['’]t stop crying\b|好难过|很难过|想哭|好累|崩溃|心情不好|心情很差|撑不住|糟糕的一天|mir geht es (schlecht|nicht gut)|ich bin (so )?traurig|أنا حزين|أشعر بالحزن|متعب جدًا/i
export const praise =
  /\b(i (?:really |just |do )?(?:love|like|adore)|love it|love this|perfect|beautiful|great|wonderful|amazing|thank(s| you)|brilliant|awesome|nice one|(?:looks?|sounds?) (?:good|great|lovely|right|fine)|favou?rite|made me (?:smile|laugh))\b|太棒|很好|喜欢|完美|谢谢|好听|不错|(sehr )?schön|perfekt|danke|super|رائع|شكرا|جميل/i
export const isQuestion = (text: string): boolean => /[?？؟]\s*$/.test(text)

/** Questions that need an answer other than yes or no. */
export const asksOpenly =
  /^\W*(?:wait,? )?(?:what(?! about| if)|who|why|how(?! about)|when|where|which|was|wer|wie|wo|warum|wann)(?!\p{L})|什么|谁|为什么|怎么|^(?:ما|من|لماذا|كيف|متى) /iu
/** Asks to begin the same song again, instead of changing it. */
export const startOver =
  /\b(start|begin) (?:over|again|from scratch)\b|\bfrom scratch\b|\btry again\b|\b(?:a |another |whole )new version\b|\b(?:rewrite|redo) (?:it|everything|the (?:whole )?(?:song|thing))\b|\b(?:completely|totally|entirely) different\b|重新(?:来|写|开始)|全部重写|重写[。！!]*$|\bvon vorn\p{L}*|\bganz anders\b|من (?:جديد|البداية)/iu

/** Asks for the recording, which starts with the button below the lyrics. */
export const singNow =
  /\bis (?:it|(?:the|my) song) (?:ready|done|finished)\b|\bcan i (?:hear|listen to) it\b|^generieren[.!]*$|(?:^|[,.!] ?|\b(?:and|now|please|then|ok(?:ay)?|yes|great|perfect|can you|let['’]s) )(?:make|create|generate|record|produce|sing|finish) (?:it|(?:the|my|this) (?:song|music))(?: now| please)*[.!?]*$|^(?:i['’]m |all |we['’]re )?(?:done|finished)[.!]*$|生成(?:歌曲|音乐|吧)?[。！]*$|(?:开始|去)(?:唱|制作)|唱(?:出来|给我听)吧?|\b(?:sing es|nimm es auf|mach (?:das lied|den song|die musik))(?: jetzt| bitte)*[.!]*$|^fertig[.!]*$|(?:غنّ?ها|سجّ?لها|أنشئ الأغنية)[.!]*$/iu
/** Questions about the song that the agent can answer from its draft. */
export const asksAboutSong =
  /\bhow long (?:is|will|does)\b|\blong enough\b|\bhow many minutes\b|\bwhat(?:['’]s| is) (?:it called|the (?:title|name|style|tempo|genre))\b|\bwhat (?:style|genre) is\b|多长|多久|几分钟|什么(?:歌名|名字|风格|曲风)|\bwie (?:lang(?:e)?|heißt) (?:ist|dauert|geht|es|das|der|er)\b|\bwelche(?:r|n)? (?:stil|titel)\b|ما (?:اسم|عنوان|مدة|طول)|كم (?:مدة|طول|دقيقة)/iu

const courtesy =
  /^(?:hi|hello|hey|ok(?:ay)?|yes|no|sure|well|hmm+|cool|lol|haha|sorry|please|but|so|and|你好|好的?|嗯|谢谢|请|hallo|ja|nein|gut|مرحبا|نعم|حسنًا)$/i
/** Agrees with the agent's offer. */
export const agrees =
  /^(?:(?:yes|yep|yeah|ok(?:ay)?|sure|fine|good|👍|❤️|是的?|好的?|对|可以|行|ja|jep|passt|نعم|حسنًا|تمام)[.!。, ]*)+$/iu

/** Tells whether a message holds nothing that could change a song. */
export const smallTalk = (text: string) =>
  praise.test(text) ||
  heavyHeart.test(text) ||
  courtesy.test(text.replace(/[\s.,!?。，！？]+/g, ''))

const otherSubjects =
  /\b(weather|what time|who are you|your name|are you (a |an )?(human|real|ai|robot|bot)|president|capital of|the news|refund|password|homework|translate|calculate|how much (is|does|do)|tell me a joke|stock market|meaning of life)\b|^\s*(what|who|when|where|why|how) (is|are|was|were|do|does|did|many|old|far)\b|天气怎么样|你是谁|你叫什么|你是(人|机器人|真人|AI)|几点了|多少钱|讲个笑话|怎么退款|密码|wie ist das wetter|was kostet|wer bist du|wie spät|كيف الطقس|من أنت|كم الساعة/i
const aboutSongs =
  /\b(song|sing|lyrics?|verse|chorus|write|in (?:it|there|this)|of it|translate (?:it|this))\b|歌|唱|词|写|lied|sing|أغنية/i

export const isOffSubject = (text: string) => otherSubjects.test(text) && !aboutSongs.test(text)

const ordinals = [
  /^(the )?(first|1st)[.!]?$|\b(first|1st) (one|plan|option|idea|title)\b|\b(plan|option|number) ?(a|1|one)\b|第一个|^[a1]$|الأولى?|\berste[nrs]?\b(?! (?:strophe|zeile))/i,
  /^(the )?(second|2nd|middle)[.!]?$|\b(second|2nd|middle) (one|plan|option|idea|title)\b|\b(plan|option|number) ?(b|2|two)\b|第二个|^[b2]$|الثانية?|\bzweite[nrs]?\b(?! (?:strophe|zeile))/i,
  /^(the )?(third|3rd|last)[.!]?$|\b(third|3rd|last) (one|plan|option|idea|title)\b|\b(plan|option|number) ?(c|3|three)\b|第三个|最后一个|^[c3]$|الثالثة?|\b(?:dritte|letzte)[nrs]?\b(?! (?:strophe|zeile))/i,
]

const beforeChoice =
  /^(?:(?:yeah|yes|ok(?:ay)?|hmm+|maybe|i['’]ll take|i like|i want|take|let['’]s (?:take|do)|ja|ich nehme|nimm)[, ]+)+/i

/** The position that a text names, counted from 0: "The second one" is 1. Returns -1 if it names none. */
export const positionIn = (text: string) => {
  const choice = text.replace(beforeChoice, '')
  return ordinals.findIndex((ordinal) => ordinal.test(choice))
}

/** Words around a name that only choose it. No two alternatives begin alike, so that long messages stay quick to read. */
const beforeName =
  /^(?:(?:yeah|yes|ok(?:ay)?|hmm+|maybe|please|i(?:['’](?:ll|d))?|we|will|would|really|do|like|love|prefer|want|choose|pick|take|use|go|let['’]s|with|for|call|name|it|the|song|plan|idea|title|one|called|how|what|about|my|favou?rite|is|ja|ich|nehme|nimm|mag|möchte|lieber|bitte|den|die|das|titel|nenn|es|أريد|أختار|اختر|أحب|أفضل|العنوان|نعم)(?![\p{L}’'])|[我就想选要用叫那吧]|喜欢|这个|好的|[\s，,:：.!。！،])*["“„«「《]?$/iu
const afterName =
  /^["”“»」》]?(?:[\p{P}\s]*$|[,.!]*\s+(?:but|please|thanks|best|one|plan|title|is|sounds|looks|with an?|and (?:add|make|use|no|with)|aber|bitte|klingt|ist|mit|لكن|من فضلك)(?!\p{L})|[，,]?(?:吧|这个|那个|不错|很好|但|不过))/iu

/** Tells whether a text chooses the option with this name, and doesn't just use the same words in a sentence. */
export function choosesByName(text: string, name: string): boolean {
  const at = text.toLowerCase().indexOf(name.toLowerCase())
  return (
    at !== -1 && beforeName.test(text.slice(0, at)) && afterName.test(text.slice(at + name.length))
  )
}

const last = /\blast\b|最后|\bletzte|الأخير/iu

/** The option that the user means, as in "The second one" or "The last one". */
export const chosenFrom = <T>(options: readonly T[], text: string): T | undefined =>
  positionIn(text) === 2 && last.test(text) ? options.at(-1) : options[positionIn(text)]
