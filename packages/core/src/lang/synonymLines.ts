/**
 * One entry a line: a word and what may stand in its place, verbs in the infinitive, the rest in the masculine singular.
 * The plural, the feminine and every verb form are made from these, so a synonym must take the regular ones, or its
 * tense must be barred in conjugate.ts. A noun's synonyms share its gender where they can, and so do not upset its
 * article; an adjective with one form for both genders («triste») has synonyms of the same kind.
 */
export const SYNONYM_LINES = `
# verbos de movimiento
caminar: andar, avanzar, marchar
andar: caminar, avanzar
correr: trotar, volar
llegar: arribar, acudir
salir: marcharse, partir
entrar: ingresar, penetrar
volver: regresar, retornar
regresar: volver, retornar
subir: ascender, trepar
bajar: descender
seguir: continuar, acompañar
acercar: aproximar, arrimar
alejar: apartar, separar
cruzar: atravesar, recorrer
empujar: impulsar, desplazar
tirar: arrojar, lanzar
lanzar: arrojar, tirar
levantar: alzar, elevar
alzar: levantar, elevar
agarrar: sujetar, aferrar
coger: agarrar, tomar
tomar: agarrar, sujetar
sujetar: agarrar, aferrar
soltar: liberar, aflojar
dejar: abandonar, depositar
poner: colocar, depositar
colocar: poner, acomodar, depositar
mover: desplazar, agitar
girar: voltear, rotar
caer: desplomarse, derrumbarse
saltar: brincar
huir: escapar, fugarse
escapar: huir, fugarse
perseguir: acosar, rastrear

# verbos de percepción y mente
mirar: observar, contemplar, ojear
observar: mirar, contemplar
contemplar: mirar, observar
ver: divisar, mirar
notar: percibir, captar
oír: escuchar, percibir
escuchar: oír, percibir
sentir: percibir, notar
pensar: meditar, considerar
creer: pensar, considerar
recordar: evocar, rememorar
olvidar: descuidar, omitir
saber: conocer, comprender
conocer: tratar, encontrar
entender: comprender, captar
comprender: entender, captar
imaginar: visualizar, inventar
dudar: vacilar, titubear
esperar: aguardar
buscar: rastrear, rebuscar
encontrar: hallar, descubrir
hallar: encontrar, descubrir
descubrir: hallar, encontrar
decidir: resolver, determinar
querer: desear, anhelar
desear: querer, anhelar
necesitar: precisar

# verbos de habla
decir: comentar, afirmar
hablar: conversar, charlar
responder: contestar, replicar
contestar: responder, replicar
preguntar: indagar, consultar
gritar: chillar, vociferar
susurrar: murmurar, musitar
murmurar: susurrar, musitar
explicar: aclarar, detallar
contar: narrar, relatar
llamar: avisar, telefonear
llorar: sollozar, gimotear
callar: enmudecer
repetir: reiterar, recalcar
añadir: agregar, sumar
agregar: añadir, sumar
negar: rechazar
admitir: reconocer, aceptar

# verbos de acción
hacer: realizar, ejecutar
realizar: hacer, ejecutar
crear: inventar, idear
construir: edificar, levantar
abrir: entreabrir, destapar
cerrar: entornar, sellar
romper: destrozar, partir
quebrar: romper, partir
cortar: partir, tajar
golpear: aporrear, sacudir
atacar: acometer, asaltar
defender: amparar, resguardar
proteger: amparar, resguardar
ayudar: auxiliar, socorrer
salvar: rescatar, librar
matar: asesinar, abatir
morir: fallecer, perecer
vivir: habitar, existir
dormir: dormitar, descansar
despertar: espabilar
comer: devorar, almorzar
beber: tomar, sorber
cantar: entonar, tararear
bailar: danzar
jugar: juguetear, retozar
trabajar: laborar, faenar
pelear: luchar, batallar
luchar: pelear, batallar
ganar: conquistar, lograr
perder: extraviar, malgastar
dar: entregar, ofrecer
entregar: dar, ofrecer, ceder
ofrecer: brindar, ceder
traer: portar, acarrear
llevar: portar, acompañar
mostrar: enseñar, exhibir
enseñar: mostrar, explicar
guardar: conservar, custodiar
sacar: retirar, quitar
usar: emplear, utilizar
utilizar: usar, emplear
empezar: comenzar, arrancar
comenzar: empezar, arrancar
terminar: acabar, finalizar
acabar: terminar, finalizar
intentar: procurar, pretender
lograr: conseguir
conseguir: lograr
quedar: mantenerse, hallarse
quedarse: permanecer, mantenerse
sentarse: acomodarse, instalarse
detenerse: pararse, frenar
parar: frenar, cesar
aparecer: surgir, asomar
desaparecer: esfumarse, desvanecerse
brillar: resplandecer, centellear
temblar: tiritar, vibrar
mantener: conservar, preservar
cambiar: mudar, alterar
pasar: ocurrir, transcurrir
ocurrir: suceder, pasar
suceder: ocurrir, pasar

# adjetivos
grande: enorme, gigante
enorme: grande, descomunal
pequeño: diminuto, menudo, chico
chico: muchacho, pequeño
bonito: hermoso, lindo
hermoso: bello, bonito
bello: hermoso, bonito
feo: horrible, desagradable
bueno: excelente, bondadoso
malo: pésimo, malvado
viejo: antiguo, anciano
antiguo: viejo, vetusto
nuevo: reciente, flamante
joven: adolescente, juvenil
rápido: veloz, ligero
lento: pausado, calmoso
fuerte: potente, resistente
débil: frágil, endeble
alto: elevado, espigado
bajo: quedo, menudo
largo: extenso, prolongado
corto: breve, escaso
ancho: amplio, espacioso
estrecho: angosto, reducido
oscuro: sombrío, tenebroso
claro: evidente, luminoso
frío: gélido, helado
caliente: ardiente, humeante
cálido: tibio, templado
duro: firme, sólido
blando: suave, mullido
suave: tenue, dulce
silencioso: callado, sigiloso
callado: silencioso, mudo
tranquilo: sereno, calmado
sereno: tranquilo, calmado
nervioso: inquieto, intranquilo
triste: lúgubre, infeliz
alegre: jovial, feliz
feliz: alegre, radiante
contento: alegre, satisfecho
cansado: agotado, fatigado
agotado: cansado, exhausto
extraño: raro, insólito
raro: extraño, insólito
difícil: exigente
fácil: simple, accesible
sencillo: simple, fácil
importante: relevante, esencial
distinto: diferente, diverso
diferente: desigual, dispar
mismo: propio, idéntico
solo: solitario, único
vacío: desierto, hueco
lleno: repleto, colmado
lejano: remoto, distante
peligroso: arriesgado, temible
terrible: horrible, atroz
grave: solemne, alarmante
serio: grave, formal
cierto: verdadero, determinado
verdadero: auténtico, real
falso: fingido, engañoso
pálido: lívido, blanquecino
profundo: hondo, insondable
brillante: reluciente, resplandeciente
sucio: mugriento, manchado
limpio: pulcro, impecable
pesado: macizo, robusto
ligero: liviano, leve
leve: tenue, suave
fino: delgado, delicado
delgado: flaco, esbelto
grueso: voluminoso, gordo
espeso: denso, tupido
húmedo: mojado, empapado
seco: árido, reseco
cruel: brutal, implacable
orgulloso: altivo, arrogante
valiente: audaz, indomable
cobarde: pusilánime

# sustantivos
cosa: cuestión
casa: hogar, vivienda
camino: sendero, vereda, ruta
sendero: camino, atajo
calle: vía, avenida
ciudad: urbe, población
pueblo: poblado, caserío
habitación: estancia, alcoba
cuarto: aposento, dormitorio
sala: estancia, cámara
ventana: vidriera, cristalera
puerta: entrada
pared: tapia, muralla
suelo: piso, pavimento
techo: tejado
cara: faz, fisonomía
rostro: semblante
mirada: vista, ojeada
mano: palma
cabeza: testa
cuerpo: torso, tronco
voz: entonación
silencio: sigilo, mutismo
ruido: estruendo, estrépito
sonido: ruido, eco
luz: claridad, resplandor, fulgor
sombra: penumbra, oscuridad
noche: velada
día: amanecer
tarde: atardecida
mañana: madrugada, alborada
viento: aire, vendaval
lluvia: llovizna, tormenta
nieve: nevada, ventisca
agua: líquido
fuego: incendio
humo: vapor, tufo
cielo: firmamento
tierra: región, comarca
montaña: cumbre, sierra
bosque: monte, soto
río: arroyo, torrente
mar: océano, piélago
miedo: temor, pavor
temor: miedo, recelo
dolor: sufrimiento, tormento
pena: tristeza, aflicción
alegría: dicha, felicidad
rabia: furia, ira
ira: furia, cólera
amor: cariño, afecto
odio: rencor, aborrecimiento
sueño: ensueño, sopor
idea: ocurrencia, noción
momento: instante, rato
instante: momento, segundo
rato: momento, lapso
tiempo: periodo, plazo
vez: ocasión, oportunidad
lugar: sitio, paraje, punto
sitio: lugar, paraje
hombre: individuo, varón
mujer: señora, dama
niño: crío, chiquillo
niña: cría, chiquilla
gente: muchedumbre, multitud
amigo: compañero, camarada
enemigo: adversario, rival
jefe: líder, superior
rey: monarca, soberano
guerra: contienda, lucha
batalla: lucha, refriega
muerte: defunción
vida: existencia
secreto: misterio, enigma
problema: contratiempo, aprieto
razón: causa
motivo: fundamento, pretexto
forma: manera, figura
manera: forma
modo: estilo, método
parte: porción, sección
trozo: pedazo, fragmento
pedazo: trozo, fragmento
final: desenlace, término
principio: comienzo, inicio
comienzo: principio, inicio
fin: final, término
cuerda: soga, maroma
piedra: roca, losa
espada: hoja, tizona
arma: armamento
silla: butaca, banqueta
libro: tomo, ejemplar
carta: misiva, epístola
palabra: frase, expresión
nombre: apelativo
historia: narración, crónica
viaje: trayecto, recorrido
trabajo: oficio, empleo
fiesta: celebración, verbena

# adverbios y otras palabras
muy: sumamente, bastante
mucho: bastante
poco: escaso
siempre: en todo momento, a todas horas
nunca: jamás
ahora: ya, en este momento
entonces: en ese momento
después: luego, más tarde
antes: con anterioridad
también: además, asimismo
casi: prácticamente
quizá: acaso, tal vez
quizás: acaso, tal vez
aún: todavía
todavía: aún
pronto: en breve, temprano
enseguida: al instante, de inmediato
despacio: con calma, sin prisa
deprisa: a toda prisa, con rapidez
aquí: acá
allí: allá
cerca: al lado, a un paso
lejos: a distancia, a lo lejos
abajo: debajo
arriba: en lo alto, encima
dentro: en el interior, adentro
fuera: afuera, en el exterior
`;
