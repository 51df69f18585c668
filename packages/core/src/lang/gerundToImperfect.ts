import { foldText } from "../text/foldText";

/** «caminando» gives «mientras caminaba». null when the verb's imperfect is not known. */
export function gerundToImperfect(word: string): string | null {
  const gerund = word.toLowerCase();
  const imperfect = IRREGULAR_GERUNDS.get(gerund) ?? regularImperfect(gerund);
  return imperfect && `mientras ${imperfect}`;
}

/**
 * Whether «mientras» can take a gerund's place. It can't in «estaba mirando», «en llegando» or «riendo y gritando»,
 * and after «salieron» the imperfect would be in the wrong person.
 */
export function standsAlone(text: string, from: number, to: number): boolean {
  const before = text.slice(0, from);
  return (
    !VERB_OF_GERUND.test(foldText(before)) &&
    !PLURAL_VERB.test(before) &&
    !/ndo\p{L}*,? [yeo] $/u.test(before) &&
    !/^ [yeo] \p{L}+ndo/u.test(text.slice(to))
  );
}

// Beginnings are enough: where another word has the same one, the author only misses an offer.
const VERB_OF_GERUND =
  /\b(?:en|ir|ido|voy|va[sn]?|fui|fue|(?:est[aeou]|sig|segui|continu|and[ao]|anduv|iba|ven[ig]|vien|vin|llev|qued|acab|termin)\w*) $/;
const PLURAL_VERB = /(?:ron|ban|ían|mos)(?!\p{L})[^.!?…]*$/u;

function regularImperfect(gerund: string): string | null {
  if (gerund.endsWith("yendo") || gerund === "habiendo") return null;
  if (gerund.endsWith("ando")) return gerund.replace(/ando$/, "aba");
  return gerund.endsWith("iendo") ? gerund.replace(/iendo$/, "ía") : null;
}

const IRREGULAR_GERUNDS = new Map(
  `diciendo decía, pidiendo pedía, sintiendo sentía, durmiendo dormía, leyendo leía, oyendo oía, trayendo traía,
  viniendo venía, siguiendo seguía, sirviendo servía, muriendo moría, pudiendo podía, repitiendo repetía,
  mintiendo mentía, prefiriendo prefería, creyendo creía, cayendo caía, huyendo huía, construyendo construía,
  destruyendo destruía, vistiendo vestía, consiguiendo conseguía, riendo reía, sonriendo sonreía,
  adhiriendo adhería, advirtiendo advertía, arrepintiendo arrepentía, asintiendo asentía, bendiciendo bendecía,
  compitiendo competía, concibiendo concebía, confiriendo confería, consintiendo consentía,
  contradiciendo contradecía, conviniendo convenía, convirtiendo convertía, corrigiendo corregía,
  derritiendo derretía, desmintiendo desmentía, despidiendo despedía, desvistiendo desvestía, digiriendo digería,
  divirtiendo divertía, eligiendo elegía, embistiendo embestía, expidiendo expedía, friendo freía, gimiendo gemía,
  hiriendo hería, hirviendo hervía, impidiendo impedía, infiriendo infería, ingiriendo ingería,
  interfiriendo interfería, interviniendo intervenía, invirtiendo invertía, irguiendo erguía, maldiciendo maldecía,
  midiendo medía, persiguiendo perseguía, pervirtiendo pervertía, prediciendo predecía, presintiendo presentía,
  previendo preveía, previniendo prevenía, prosiguiendo proseguía, proviniendo provenía, refiriendo refería,
  reeligiendo reelegía, requiriendo requería, revistiendo revestía, rigiendo regía, rindiendo rendía,
  siendo era, sobreviniendo sobrevenía, sugiriendo sugería, transfiriendo transfería, viendo veía`
    .split(/,\s+/)
    .map((pair) => pair.split(" ") as [string, string]),
);
