/*
 * Supplies the Chinese wording for the agent's replies: fixed sentences, plus small functions that
 * slot names, titles and choices into templates. Names that are quoted back to the user in
 * `speaker`, `heard`, `heardMore` and `draft` first go through `yours`, which turns the user's own
 * point of view around. `ideaQuestions` skips that step, because its lines are written as things
 * the user says. `heard` also fetches the opening for the theme from `textsIn('zh')` each time it
 * runs.
 */
import { textsIn } from '../lyrics'
import { sungNames } from '../names'
import type { Talk } from './talk'

const listed = (words: readonly string[]) => words.join('、')
/**
 * Replaces the character wherever it stands, so longer words turn as well: 我妈妈 becomes 你妈妈, and 我们
 * becomes 你们.
 */
const yours = (text: string) => text.replaceAll('我', '你')

export const chineseTalk: Talk = {
  marks: {
    alone: { verses: ['', ''], chorus: '', sound: '' },
    duet: { verses: ['第一个声音', '第二个声音'], chorus: '两人合唱', sound: '对唱' },
    choir: { verses: ['独唱', '独唱'], chorus: '大家一起', sound: '合唱副歌' },
    letter: { verses: ['半念半唱', '唱'], chorus: '', sound: '半念白的第一段' },
    child: { verses: ['孩子', '大人'], chorus: '一起', sound: '童声与大人的声音' },
    hummed: { verses: ['贴近耳边', '贴近耳边'], chorus: '轻轻哼', sound: '气声' },
    man: { verses: ['', ''], chorus: '', sound: '男声' },
    woman: { verses: ['', ''], chorus: '', sound: '女声' },
    children: { verses: ['童声', '童声'], chorus: '孩子们一起', sound: '童声合唱' },
    nobody: { verses: ['', ''], chorus: '', sound: '纯音乐' },
  },
  voiceLike: (name) => `嗓音${name}`,
  without: (name) => `无${name}`,
  speaker: (voice, person) => {
    // An empty person stays empty here, and that picks the general sentence in each entry below.
    const who = yours(person)
    return {
      alone: who ? `你一个人，直接唱给${who}听。` : '你一个人唱，房间里没有别人。',
      duet: who ? `第一段你来唱，第二段${who}来回答。` : '两个人轮流唱，在副歌里碰面。',
      choir: who ? `一个人讲故事，认识${who}的人都来唱副歌。` : '一个人讲故事，整条街都来唱副歌。',
      letter: who
        ? `你念一封写给${who}的信，念着念着就唱了起来。`
        : '有人念一封信，念着念着就唱了起来。',
      man: '一个男声，安安静静地唱完。',
      woman: '一个女声，安安静静地唱完。',
      children: '一排孩子一起唱，不一定都在拍子上。',
      nobody: '没有人唱，只有音乐。',
      child: '孩子先开口，大人接下去，最后一起唱完。',
      hummed: who
        ? `有人一边洗碗一边想着${who}，几乎是唱给自己听。`
        : '有人一边洗碗一边唱，几乎是唱给自己听。',
    }[voice]
  },
  heard: ({ theme, named, not, facts, wishes = [] }) => {
    // However many facts there are, they add one phrase, `told`. Reading `chineseTalk` inside its
    // own definition works because this body runs only when `heard` is called, after the constant
    // is set.
    const words = [...sungNames(named).map(yours), ...(facts.length > 0 ? [chineseTalk.told] : [])]
    // Unused remarks become empty strings and are filtered out; otherwise the join below would
    // leave doubled commas.
    const others = [
      wishes.length > 0 ? '你要的声音也记下了' : '',
      not.length > 0 ? `不会有${listed(not)}` : '',
    ].filter(Boolean)
    const kept = words.length > 0 ? `${listed(words)}都会留在歌里` : '这份心情会留在歌里'
    // With no words, one wish and 鼓 excluded, the part after the opening reads
    // 这份心情会留在歌里，你要的声音也记下了，不会有鼓，下面是三种唱法。
    return `${textsIn('zh').themes[theme].opening}${[kept, ...others].join('，')}，下面是三种唱法。`
  },
  otherIdeas: [
    '没问题，我们换个方向再走一遍，看看这三个：',
    '那就不是它们。我挪了挪话筒，又试了三种：',
    '同一个故事，换一盏灯来照。这几个怎么样？',
  ],
  heardMore: (named) =>
    named.length > 0
      ? `幸好你说了，${listed(named.map(yours))}当然要写进去。那么可以这样唱：`
      : '当然可以。这样听听看：',
  // Uses only the first word of each list. A place wins over a time, and the question about warmth
  // appears only if both are missing.
  ideaQuestions: ({ who, place, time }) => [
    who[0] ? `能不能让${who[0]}也唱一段？` : '能不能让两个人一起唱？',
    place[0]
      ? `${place[0]}能不能再多一点画面？`
      : time[0]
        ? `能不能更有${time[0]}的感觉？`
        : '能不能写得再温暖一点？',
    '直接写吧，我相信你',
  ],
  askIdea: {
    prose: '好呀。今天你心里一直想着谁，或者什么事？一句话就够了。',
    answers: [
      '一个我有点想念的人',
      '一个让我开心过的地方',
      '我和朋友们的傻故事',
      '周一重新开始的我',
    ],
  },
  whichIdea: '想选哪一个？也可以说“直接写吧”，我来挑。',
  otherTitles: '那换几个歌名：',
  titles: ({ plan }) => `那就走“${plan.name}”这条路，我也喜欢。先给它起个名字：`,
  titleNotes: ['方案里自带的名字', '拉长音的时候很好唱', '会让人想问背后的故事', '很小，很好记'],
  chose: (title) => `我想用《${title}》这个歌名`,
  draft: (title, named) =>
    `《${title}》写好了${named.length > 0 ? `，${listed(named.map(yours))}都在里面` : ''}。念出声试一遍，哪里拗口告诉我，我来改。`,
  told: '你讲的故事',
  draftQuestions: ['可以再短一点吗？', '换一段副歌试试', '节奏能不能快一点？'],
  changed: '改好了，其他的一句都没动：',
  nothingToChange: '它已经是这样了，所以我一句都没动。还想看看哪里？',
  whichPart: '我想改得准一点。是哪一句、哪个词或哪一段？你更想听到什么？',
  whichWords: (place) => `好的。${place}想换成什么？`,
  notFound: (words) => `歌词里没有找到“${words}”，所以那里没有动。`,
  unclear: (wish) => `“${wish}”我没听明白，能换个说法吗？`,
  // Only 'first' speaks of the original state; any other version reads as taking back one change.
  restored: (title, version) =>
    version === 'first' ? `《${title}》回到了最初的样子。` : `撤回了，《${title}》和之前一样。`,
  nothingYet: '现在还没有可以改的歌词。',
  nothingBefore: '这已经是第一版了，前面没有别的。',
  singer: {
    chosen: (name) => `会用你的声音“${name}”来唱。`,
    which: '好的，你有不止一个声音，用哪一个来唱？',
    none: '你还没有自己的声音。先去录一个，它就能唱了。',
    // Worded as the user's own message, hence 我的 here and 你的 in `chosen`.
    answer: (name) => `用我的声音“${name}”`,
  },
  about: (title, length, sound) => `《${title}》大约 ${length}，听起来是这样的：${sound}。`,
  pleased: '听到这个真开心。在卡片上确认歌词，就会有两个版本唱给你听。',
  afterSongs: '不客气！歌里要是还有想改的地方，告诉我就好。',
  consoled: '听起来真的很不容易，谢谢你愿意说出来。',
  offSubject: '这个问题得问比我更聪明的人，我只懂歌。',
  explained: '那是想给你看一个画面，不是谜语。要是看着别扭，告诉我是哪一句，我换句更直白的。',
  languages:
    '我会用中文、英文、德文和阿拉伯文写歌。别的语言或方言也欢迎：你把那一句发给我，我就放进去。',
  goOn: (title) => `我们继续写《${title}》好吗？`,
  askSource: '好的。想改哪一首？在这里选一下，我就接着做你刚才说的。',
  sheetFirst: '用“+”把文件加进来，我就来读谱。',
  melody: '太好了，旋律已经是你的了。我正在读谱，马上就有两段旋律可以听。',
  cover: (title, what) =>
    ({
      lyrics: `《${title}》的词一个字都不动，换的是伴奏和歌声。`,
      style: `《${title}》的旋律和词一个字都不动，换的是曲风。`,
      inspiration: `我听过《${title}》了，带走它的心情，不带走它的词。`,
    })[what],
  wordsStay: '这一首的词保持原样。我可以改它的声音：曲风、速度、乐器。',
  ownWords: '这是你自己的词，我一句都不动。下面是三种唱法。',
}
