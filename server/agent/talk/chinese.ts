import { sounds } from '../sounds'
import type { NamedWords, Theme } from '../types'
import type { Talk } from './talk'

const listed = (words: readonly string[]) => words.join('、')
const yours = (text: string) => text.replaceAll('我', '你')
const all = ({ who, place, time, thing }: NamedWords) => [...who, ...place, ...time, ...thing]

const openings: Partial<Record<Theme, string>> = {
  love: '这种喜欢总是先藏在小事里，所以这首歌也从小事唱起。',
  home: '有些人本身就是一个家，这首歌会把门留着。',
  friends: '每段友情都该有一段自己的副歌，你们的现在有了。',
  little: '人那么小，故事已经有一首歌那么长。',
  pet: '这样的故事有四只脚，也没有一点愧疚，歌里可以调皮一些。',
  leaving: '一个人收拾行李，一个人帮忙递胶带，这首歌就站在中间的门口。',
  road: '我已经把车窗摇下来了，这首歌想要上路。',
  apart: '这些话不容易说出口，你说出来了，剩下的让歌替你扛一点。',
  missing: '谢谢你告诉我，我们把它写成一首能陪着人的歌。',
  party: '那得有人去关灯，有人去点蜡烛。',
  work: '我听见墙上的钟在走，也听见有人从椅子上站了起来。',
  night: '这里面有一种只有深夜才有的安静，我会给它留点位置。',
  brave: '做这件事要一点勇气，唱出来还要再多一点。',
}

export const chineseTalk: Talk = {
  marks: {
    alone: { verses: ['', ''], chorus: '', sound: '' },
    duet: { verses: ['第一个声音', '第二个声音'], chorus: '两人合唱', sound: '对唱' },
    choir: { verses: ['独唱', '独唱'], chorus: '大家一起', sound: '合唱副歌' },
    letter: { verses: ['半念半唱', '唱'], chorus: '', sound: '半念白的第一段' },
    child: { verses: ['孩子', '大人'], chorus: '一起', sound: '童声与大人的声音' },
    hummed: { verses: ['贴近耳边', '贴近耳边'], chorus: '轻轻哼', sound: '气声' },
  },
  speaker: (voice, person) => {
    const who = yours(person)
    return {
      alone: who ? `你一个人，直接唱给${who}听。` : '你一个人唱，房间里没有别人。',
      duet: who ? `第一段你来唱，第二段${who}来回答。` : '两个人轮流唱，在副歌里碰面。',
      choir: who ? `一个人讲故事，认识${who}的人都来唱副歌。` : '一个人讲故事，整条街都来唱副歌。',
      letter: who
        ? `你念一封写给${who}的信，念着念着就唱了起来。`
        : '有人念一封信，念着念着就唱了起来。',
      child: '孩子先开口，大人接下去，最后一起唱完。',
      hummed: who
        ? `有人一边洗碗一边想着${who}，几乎是唱给自己听。`
        : '有人一边洗碗一边唱，几乎是唱给自己听。',
    }[voice]
  },
  heard: ({ theme, named, not, sound, facts }) => {
    const words = [...all(named).map(yours), ...(facts.length > 0 ? [chineseTalk.told] : [])]
    const wishes = [
      sound.length > 0 ? `${listed(sound)}的感觉也记下了` : '',
      not.length > 0 ? `不会有${listed(not)}` : '',
    ].filter(Boolean)
    const kept = words.length > 0 ? `${listed(words)}都会留在歌里` : '这份心情会留在歌里'
    return `${openings[theme]}${[kept, ...wishes].join('，')}，下面是三种唱法。`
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
  titles: ({ plan }) => `那就走“${plan.name}”这条路，我也喜欢。先给它起个名字：`,
  titleNotes: ['方案里自带的名字', '拉长音的时候很好唱', '会让人想问背后的故事', '很小，很好记'],
  chose: (title) => `我想用《${title}》这个歌名`,
  draft: (title, named) =>
    `《${title}》写好了${named.length > 0 ? `，${listed(named.map(yours))}都在里面` : ''}。念出声试一遍，哪里拗口告诉我，我来改。`,
  told: '你讲的故事',
  draftQuestions: ['可以再短一点吗？', '换一段副歌试试', '节奏能不能快一点？'],
  changed: '改好了，其他的一句都没动：',
  change: (change) => {
    const parts = { chorus: '副歌', verse: '主歌', bridge: '桥段' }
    switch (change.kind) {
      case 'shorter':
        return '短了一些，该说的都还在'
      case 'longer':
        return '长了一些，多了一段主歌'
      case 'sadder':
        return '更伤感：桥段说出了难过的那一句'
      case 'happier':
        return '更明亮：桥段里有了光'
      case 'faster':
        return '速度更快'
      case 'slower':
        return '速度更慢'
      case 'another':
        return `换了一段${parts[change.part]}`
      case 'drop':
        return `去掉了一段${parts[change.part]}`
      case 'add':
        return `多了一段${parts[change.part]}`
      case 'voice':
        return `换了唱法：${chineseTalk.marks[change.voice].sound}`
      case 'title':
        return `新歌名：《${change.title}》`
      case 'call':
        return change.from ? `“${change.from}”改成了“${change.to}”` : `${change.to}的名字写进了歌里`
      case 'exchange':
        return `“${change.from}”改成了“${change.to}”`
      case 'line':
        return change.words ? `新的一句：“${change.words}”` : `去掉了${change.place.said}`
      case 'about':
        return `${change.instead ? '换了' : '多了'}一段主歌，写的是${yours(change.about)}`
      case 'tell':
        return `写进去了：${listed(change.facts.map(yours))}`
      case 'without':
        return `不再有${listed(change.words)}`
      case 'with':
        return `加上了${listed(all(change.named).map(yours))}`
      case 'style':
        return `换了曲风：${sounds[change.style].words.zh[2]}`
      case 'tempo':
        return `速度：${change.tempo} bpm`
      case 'instrument':
        return `多了一点${change.instrument}`
    }
  },
  nothingToChange: '它已经是这样了，所以我一句都没动。还想看看哪里？',
  whichPart: '我想改得准一点。是哪一句、哪个词或哪一段？你更想听到什么？',
  whichWords: (place) => `好的。${place}想换成什么？`,
  notFound: (words) => `歌词里没有找到“${words}”，所以那里没有动。`,
  unclear: (wish) => `“${wish}”我没听明白，能换个说法吗？`,
  restored: (title, version) =>
    version === 'first' ? `《${title}》回到了最初的样子。` : `撤回了，《${title}》和之前一样。`,
  nothingYet: '现在还没有可以改的歌词。',
  nothingBefore: '这已经是第一版了，前面没有别的。',
  singer: {
    chosen: (name) => `会用你的声音“${name}”来唱。`,
    which: '好的，你有不止一个声音，用哪一个来唱？',
    none: '你还没有自己的声音。先去录一个，它就能唱了。',
    answer: (name) => `用我的声音“${name}”`,
  },
  about: (title, length, sound) => `《${title}》大约 ${length}，听起来是这样的：${sound}。`,
  pleased: '听到这个真开心。在卡片上确认歌词，就会有两个版本唱给你听。',
  consoled: '听起来真的很不容易，谢谢你愿意说出来。',
  offSubject: '这个问题得问比我更聪明的人，我只懂歌。',
  goOn: (title) => `我们继续写《${title}》好吗？`,
  askSource: '好的。想改哪一首？在这里选一下，我就接着做你刚才说的。',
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
