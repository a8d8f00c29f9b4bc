/*
 * Wraps OpenSSL for DES and RSA, takes the MD5 of files from GetFileDigest, and mixes bytes with a
 * fixed table. RunDes and RunRsa each serve both directions, told apart by a flag or by the
 * functions passed in. RSA keys travel as XML text: WriteKey and ReadKey go through the same table
 * of parts, and its order decides what a public key holds. Failed library calls end in Check,
 * which throws, while the handles free what was made so far.
 */
#include "reserve/core/legacy_ciphers.h"

#include <fmt/format.h>
#include <openssl/core_names.h>
#include <openssl/evp.h>
#include <openssl/param_build.h>
#include <openssl/rsa.h>

#include <memory>
#include <stdexcept>

#include "framework/core/base64.h"
#include "framework/core/bytes.h"
#include "framework/core/digest.h"

namespace velomir {
namespace {

// Makes a library's free function part of the type, so a Handle needs no function pointer of its
// own and can't be paired with the wrong one at run time.
template<class T, void (*Free)(T*)>
struct Freed {
  void operator()(T* object) const { Free(object); }
};
template<class T, void (*Free)(T*)>
using Handle = std::unique_ptr<T, Freed<T, Free>>;

using Cipher = Handle<EVP_CIPHER_CTX, EVP_CIPHER_CTX_free>;
using Key = Handle<EVP_PKEY, EVP_PKEY_free>;
using KeyContext = Handle<EVP_PKEY_CTX, EVP_PKEY_CTX_free>;
using BigNumber = Handle<BIGNUM, BN_free>;

void Check(bool isFine, const char* what) {
  if (!isFine) throw std::runtime_error(what);
}

std::string RunDes(bool enciphers, std::string_view data, std::string_view key, std::string_view vector) {
  // The limit on data keeps its length, and that of the result with padding, within the int that
  // the library uses.
  Check(key.size() == 8 && vector.size() == 8 && data.size() < 1u << 30, "DES: wrong length");
  // Three times the same key is single DES, which the library itself no longer offers.
  const std::string threeKeys = fmt::format("{}{}{}", key, key, key);
  const Cipher context(EVP_CIPHER_CTX_new());
  // Padding adds 1 to 8 bytes when enciphering: 13 bytes become 16, and 16 become 24. Deciphering
  // needs room for one more block as well.
  std::string result(data.size() + 8, '\0');
  int length = 0, rest = 0;
  // The key works three times, as encipher, decipher, encipher; with equal keys the first two
  // cancel out. Final writes behind what Update wrote and, when deciphering, checks the padding,
  // so empty data throws there.
  Check(EVP_CipherInit_ex(context.get(), EVP_des_ede3_cbc(), nullptr, Bytes(threeKeys), Bytes(vector),
                          enciphers) &&
            EVP_CipherUpdate(context.get(), Bytes(result), &length, Bytes(data),
                             static_cast<int>(data.size())) &&
            EVP_CipherFinal_ex(context.get(), Bytes(result) + length, &rest),
        "DES: damaged data");
  // For 16 enciphered bytes that held 13, Update gives 8 and Final 5, so 13 remain.
  result.resize(length + rest);
  return result;
}

struct KeyPart {
  const char* name;
  const char* parameter;
};
// The order matters: the first kPublicParts entries make up a public key, and anything private has
// to stand after them.
constexpr KeyPart kKeyParts[] = {
    {"Modulus", OSSL_PKEY_PARAM_RSA_N},
    {"Exponent", OSSL_PKEY_PARAM_RSA_E},
    {"P", OSSL_PKEY_PARAM_RSA_FACTOR1},
    {"Q", OSSL_PKEY_PARAM_RSA_FACTOR2},
    {"DP", OSSL_PKEY_PARAM_RSA_EXPONENT1},
    {"DQ", OSSL_PKEY_PARAM_RSA_EXPONENT2},
    {"InverseQ", OSSL_PKEY_PARAM_RSA_COEFFICIENT1},
    {"D", OSSL_PKEY_PARAM_RSA_D},
};
// kAllParts has to match the number of entries above, as it bounds the loops and sizes the array
// in ReadKey.
constexpr int kPublicParts = 2, kAllParts = 8;

std::string WriteKey(EVP_PKEY* key, int partCount) {
  std::string xml = "<RSAKeyValue>";
  for (int i = 0; i < partCount; ++i) {
    // Starting from null makes the library allocate the number, which owner then frees.
    BIGNUM* number = nullptr;
    Check(EVP_PKEY_get_bn_param(key, kKeyParts[i].parameter, &number), "RSA: no such part of the key");
    const BigNumber owner(number);
    // Just as many bytes as the number needs, the highest first: 65537 becomes 01 00 01, in Base64
    // AQAB.
    std::string bytes(BN_num_bytes(number), '\0');
    BN_bn2bin(number, Bytes(bytes));
    xml += fmt::format("<{0}>{1}</{0}>", kKeyParts[i].name, Base64EncodeUtil::Base64Encode(bytes));
  }
  return xml + "</RSAKeyValue>";
}

std::string ReadPart(std::string_view xml, const std::string& name) {
  // The brackets belong to the search, so P isn't found inside DP.
  const std::size_t start = xml.find("<" + name + ">"), end = xml.find("</" + name + ">");
  // A missing opening tag gives npos, which is never below end, so the first comparison catches
  // it.
  Check(start < end && end != std::string_view::npos, "RSA: unreadable key");
  const std::size_t from = start + name.size() + 2;
  return Base64EncodeUtil::Base64Decode(xml.substr(from, end - from));
}

Key ReadKey(std::string_view xml, int partCount) {
  const Handle<OSSL_PARAM_BLD, OSSL_PARAM_BLD_free> builder(OSSL_PARAM_BLD_new());
  // The builder keeps only pointers to these numbers until OSSL_PARAM_BLD_to_param copies them, so
  // they have to outlive the loop. For a public key the last six stay null.
  BigNumber numbers[kAllParts];
  for (int i = 0; i < partCount; ++i) {
    const std::string bytes = ReadPart(xml, kKeyParts[i].name);
    numbers[i].reset(BN_bin2bn(Bytes(bytes), static_cast<int>(bytes.size()), nullptr));
    Check(OSSL_PARAM_BLD_push_BN(builder.get(), kKeyParts[i].parameter, numbers[i].get()),
          "RSA: unreadable key");
  }
  const Handle<OSSL_PARAM, OSSL_PARAM_free> parameters(OSSL_PARAM_BLD_to_param(builder.get()));
  const KeyContext context(EVP_PKEY_CTX_new_from_name(nullptr, "RSA", nullptr));
  EVP_PKEY* key = nullptr;
  // Compared with 0 because these functions can also report failure with a negative number, which
  // would count as true.
  Check(EVP_PKEY_fromdata_init(context.get()) > 0 &&
            EVP_PKEY_fromdata(context.get(), &key, EVP_PKEY_KEYPAIR, parameters.get()) > 0,
        "RSA: unreadable key");
  return Key(key);
}

using Start = int (*)(EVP_PKEY_CTX*);
using Run = int (*)(EVP_PKEY_CTX*, unsigned char*, std::size_t*, const unsigned char*, std::size_t);

std::string RunRsa(const Key& key, Start start, Run run, std::string_view data) {
  const KeyContext context(EVP_PKEY_CTX_new(key.get(), nullptr));
  std::string result(EVP_PKEY_get_size(key.get()), '\0');
  // Goes in as the room there is and comes back as the length written.
  std::size_t length = result.size();
  // The padding can be set only after start. It takes at least 11 bytes, so a key of 1024 bits,
  // 128 bytes, enciphers at most 117 bytes at once; more throws.
  Check(start(context.get()) > 0 && EVP_PKEY_CTX_set_rsa_padding(context.get(), RSA_PKCS1_PADDING) > 0 &&
            run(context.get(), Bytes(result), &length, Bytes(data), data.size()) > 0,
        "RSA: the data doesn't fit the key");
  result.resize(length);
  return result;
}

}  // namespace

std::string MD5EncryptUtil::GetFileMD5(const std::filesystem::path& file) {
  return GetFileDigest(file, "MD5");
}

std::string DESEncryptUtil::Encrypt(std::string_view data, std::string_view desrgbKey,
                                    std::string_view desrgbIV) {
  return RunDes(true, data, desrgbKey, desrgbIV);
}
std::string DESEncryptUtil::Decrypt(std::string_view data, std::string_view desrgbKey,
                                    std::string_view desrgbIV) {
  return RunDes(false, data, desrgbKey, desrgbIV);
}

void RSAEncryptUtil::GenerateKey(std::string& privateKey, std::string& publicKey) {
  const Key key(EVP_RSA_gen(1024));
  Check(key != nullptr, "RSA: can't make a key");
  // The private text contains the public parts too, since both are written from the same table.
  privateKey = WriteKey(key.get(), kAllParts);
  publicKey = WriteKey(key.get(), kPublicParts);
}
std::string RSAEncryptUtil::Encrypt(std::string_view data, std::string_view publicKey) {
  return RunRsa(ReadKey(publicKey, kPublicParts), EVP_PKEY_encrypt_init, EVP_PKEY_encrypt, data);
}
std::string RSAEncryptUtil::Decrypt(std::string_view data, std::string_view privateKey) {
  return RunRsa(ReadKey(privateKey, kAllParts), EVP_PKEY_decrypt_init, EVP_PKEY_decrypt, data);
}

std::string& XorEncryptUtil::Encrypt(std::string& buffer) {
  // The view ends at the first zero byte of the literal, so a zero in the table would shorten it.
  static constexpr std::string_view kTable = "\x5a\x13\xc7\x2e\x91\x68\xf4\x0b\xad\x37\xe2\x7c";
  // Works in place, and a second run restores the buffer. Byte 12 meets entry 0 again, and each
  // call starts there, so data handled in pieces needs pieces of a multiple of 12 bytes.
  for (std::size_t i = 0; i < buffer.size(); ++i) buffer[i] ^= kTable[i % kTable.size()];
  return buffer;
}

}  // namespace velomir
