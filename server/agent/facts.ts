/** Facts about people, told in whole sentences. The song repeats them word for word. */
import type { Language } from './types'

interface Sentences {
  /** Separates two facts about the same person. */
  joint: RegExp
  /** The beginning of a fact about a person, such as "she always …". */
  begins: RegExp
  /** The beginning of a further fact about the same person. */
  goesOn: RegExp
  /** Parts about the song or the user's wishes, which aren't facts about a person. */
  isTalk: RegExp
}

const sentences: Record<Language, Sentences> = {
  en: {
    joint: /(,? (?:and|but) |, )/i,
    begins:
      /^(?:(?:[Aa]nd|[Bb]ut|[Aa]lso|[Oo]h|btw|because|since|that) )*(?:(?:[Hh]e|[Ss]he|[Tt]hey|[Ww]e)(?:['’](?:s|ve|re|d))? (?!want|need|would|should|could|might|prefer|think)|(?:[Hh]is|[Hh]er|[Tt]heir|[Oo]ur) (?!name)[\p{L} ]+? (?:is|are|was|were|has|have|had|always|never) |\p{Lu}\p{Ll}+ (?:(?:always|never|really|still|secretly) )?(?:loves|likes|hates|collects|drives|plays|has|can['’]t|bakes|grows|snores|collects|fears|always|never|is (?:afraid|scared|mad|crazy|obsessed))\b)/u,
    goesOn:
      /^(?:(?:always|never|still|really|only|can|can['’]t|is|was|has|had|does|doesn['’]t|secretly|once) |(?:loves|likes|hates|drives|plays|sings|collects|cooks|bakes|burns|wears|works|lives|grows|paints|rides|runs|dances|speaks|tells|drinks|eats|keeps|laughs|snores|fears|makes|reads|writes|calls|knows|thinks|forgets|moved|met|got|taught|gave|drove|knits|fixes|talks|walks|smells|steals|sleeps|swims|climbs|loses|met|danced|sang|missed|built) )\S/i,
    isTalk:
      /\b(?:songs?|lyrics?|verse|chorus|bridge|line|title|version|sing it|rhyme|tempo|the word|names?|called)\b|^(?:please|can you|i(?: would|['’]d)? (?:want|need|like))\b/i,
  },
  zh: {
    joint: /([，,、])/u,
    begins:
      /^(?:而且|还有|对了|因为)?(?:他们?|她们?|我们|TA)(?!想要|应该|说要|的名字|叫|是谁).{3,}/u,
    goesOn:
      /^(?:也|还|又|最|很|总|老是|会|从来|经常|每|喜欢|爱|讨厌|怕|害怕|不|有|养|开|住|弹|唱|跑|画|收集|做|带|陪|教)./u,
    isTalk: /首歌|歌词|副歌|主歌|桥段|标题|版本|节奏|第.句|^(?:我想|想要|请|帮)/u,
  },
  de: {
    joint: /(,? (?:und|aber) |, )/i,
    begins:
      /^(?:(?:und|aber|außerdem|ach|weil) )*(?:er|sie|wir) (?!möcht|woll|soll|will|könn|heißt|brauch)\p{Ll}+ \S/iu,
    goesOn: /^(?:immer |nie )?\p{Ll}{2,}t \S/u,
    isTalk:
      /\b(?:lied|song|strophe|refrain|zeile|titel|version|fassung|text|das wort|heißt)\b|^(?:bitte|ich (?:möchte|will|brauche|hätte))\b/i,
  },
  ar: {
    joint: /([،,] ?| (?=و(?:ي|ت)))/u,
    begins:
      /^و?(?:هو|هي|نحن|كان|كانت|لديه|لديها|عنده|عندها|يحب|تحب|يكره|تكره|يخاف|تخاف|دائمًا|يعزف|تعزف|يجمع|تجمع|يقود|تقود|يشرب|تشرب|يطبخ|تطبخ) \S/u,
    goesOn: /^و?[يت]\p{L}{2,} \S/u,
    isTalk: /أغنية|الأغنية|السطر|المقطع|اللازمة|العنوان|النسخة/,
  },
}

/** A fact in a relative clause: "Karen, who always …". */
const whoDoes =
  /(\p{Lu}\p{Ll}+),? who (?=(always|never|still|loves|hates|likes|collects|can['’]t) )\2/gu
const LONGEST = 140
/** Answers such as "She did", which tell nothing by themselves. */
const bareAnswer = /^\S+ (?:did|does|is|was|has|had|can|could|would)(?:n['’]t| not)?$/i

/** Takes the facts out of a text. The rest is searched for names. */
export function factsIn(text: string, language: Language): { facts: string[]; rest: string } {
  const { joint, begins, goesOn, isTalk } = sentences[language]
  const told = text.replace(whoDoes, '$1. $1 $2')
  const facts: string[] = []
  const rest = told.split(/([.!?;\n。！？；؟]+\s*)/u).map((sentence) => {
    const left: string[] = []
    let isTelling = false
    let between = ''
    for (const [index, piece] of sentence.split(joint).entries()) {
      if (index % 2 === 1) {
        between = piece
        continue
      }
      const words = piece.trim()
      const isNew: boolean = begins.test(words) || (isTelling && goesOn.test(words))
      isTelling = words !== '' && !isTalk.test(words) && (isNew || isTelling)
      if (!isTelling) left.push(between + piece)
      else if (isNew) facts.push(words)
      else facts.push(facts.pop()! + between + words)
    }
    return left.join('')
  })
  const isSung = (fact: string) => fact.length <= LONGEST && !bareAnswer.test(fact)
  return {
    facts: facts.filter(isSung),
    rest: [rest.join(''), ...facts.filter((fact) => !isSung(fact))].join('. '),
  }
}
